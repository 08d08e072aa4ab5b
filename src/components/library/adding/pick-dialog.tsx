import type { ComponentProps } from 'react';
import { Button, Dialog } from '../../../ui/index.ts';

/** Lets the host tick what to add, or tells why there is nothing to tick. */
export const PickDialog = ({
  nothing,
  next,
  disabled,
  onNext,
  children,
  ...dialog
}: Omit<ComponentProps<typeof Dialog>, 'footer' | 'onSubmit'> & {
  nothing: string | false;
  /** What the main button says. */
  next: string;
  disabled: boolean;
  onNext: () => void;
}) =>
  nothing ? (
    <Dialog {...dialog} footer={<Button onClick={dialog.onClose}>Close</Button>}>
      <p className="text-warning-ink">{nothing}</p>
    </Dialog>
  ) : (
    <Dialog
      {...dialog}
      footer={
        <>
          <Button onClick={dialog.onClose}>Cancel</Button>
          <Button look="main" disabled={disabled} onClick={onNext}>
            {next}
          </Button>
        </>
      }
    >
      {children}
    </Dialog>
  );
