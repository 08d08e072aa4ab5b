import type { ComponentProps } from 'react';
import { Button } from './button.tsx';
import { Dialog } from './dialog.tsx';

/** Asks for a few values. Only its main button and Enter take them; every other way out changes nothing. */
export const FormDialog = ({
  submit,
  ...dialog
}: Omit<ComponentProps<typeof Dialog>, 'footer'> & {
  /** What the main button says. */
  submit: string;
}) => (
  <Dialog
    {...dialog}
    footer={
      <>
        <Button onClick={dialog.onClose}>Cancel</Button>
        <Button type="submit" look="main">
          {submit}
        </Button>
      </>
    }
  />
);
