import { ComingDialog, type OpenState } from '../coming-dialog.tsx';

export const GameHistoryDialog = ({ open, onOpenChange }: OpenState) => (
  <ComingDialog title="Game History" open={open} onOpenChange={onOpenChange} />
);
