import { ComingDialog, type OpenState } from '../coming-dialog.tsx';

export interface ClaimPageDialogProps extends OpenState {
  /** The Game Window shows the claim code. */
  readonly projectorShowing: boolean;
  readonly onProjectorChange: (show: boolean) => void;
}

export const ClaimPageDialog = ({ open, onOpenChange }: ClaimPageDialogProps) => (
  <ComingDialog title="Player Pass QR" open={open} onOpenChange={onOpenChange} />
);
