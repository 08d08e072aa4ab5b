import { Dialog } from '../../../ui/index.ts';

/** How the Play Game screen opens a dialog, and hears that it closed. */
export interface OpenState {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** Stands where a dialog will be that this version doesn't have yet. */
export const ComingDialog = ({ title, open, onOpenChange }: OpenState & { title: string }) => (
  <Dialog
    open={open}
    onClose={() => onOpenChange(false)}
    title={title}
    description="This is not in this version yet."
    size="small"
  />
);
