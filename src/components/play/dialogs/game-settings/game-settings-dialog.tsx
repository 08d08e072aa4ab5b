import type { SettingsTab } from '../../play-store.ts';
import { ComingDialog, type OpenState } from '../coming-dialog.tsx';

export interface GameSettingsDialogProps extends OpenState {
  /** The tab it opens on. */
  readonly firstTab: SettingsTab;
  readonly onSaved: () => void;
}

export const GameSettingsDialog = ({ open, onOpenChange }: GameSettingsDialogProps) => (
  <ComingDialog title="Game Settings" open={open} onOpenChange={onOpenChange} />
);
