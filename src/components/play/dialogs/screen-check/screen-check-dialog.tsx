import { ComingDialog, type OpenState } from '../coming-dialog.tsx';

export const ScreenCheckDialog = ({ open, onOpenChange }: OpenState) => (
  <ComingDialog title="Screen Check" open={open} onOpenChange={onOpenChange} />
);
