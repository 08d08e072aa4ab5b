import { ComingDialog, type OpenState } from '../coming-dialog.tsx';

export const MobileRemoteDialog = ({ open, onOpenChange }: OpenState) => (
  <ComingDialog title="Mobile Remote" open={open} onOpenChange={onOpenChange} />
);
