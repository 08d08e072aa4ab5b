import { ComingDialog, type OpenState } from '../coming-dialog.tsx';

export interface WhoPlayedDialogProps extends OpenState {
  readonly gameHistoryId: string | null;
  readonly onSaved?: () => void;
}

export const WhoPlayedDialog = ({ open, onOpenChange }: WhoPlayedDialogProps) => (
  <ComingDialog title="Who Played" open={open} onOpenChange={onOpenChange} />
);
