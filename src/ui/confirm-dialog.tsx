import { type ReactNode, useRef } from 'react';
import { Button } from './button.tsx';
import { Dialog } from './dialog.tsx';

/** One question with two answers. The harmless one has the focus; closing the dialog in any way is that one too. */
export const ConfirmDialog = ({
  open,
  title,
  text,
  confirm,
  cancel = 'Cancel',
  destructive,
  onConfirm,
  onCancel,
}: {
  open: boolean;
  title: string;
  text?: ReactNode;
  confirm: string;
  cancel?: string;
  destructive?: boolean;
  onConfirm: () => void;
  onCancel: () => void;
}) => {
  const harmless = useRef<HTMLButtonElement>(null);
  return (
    <Dialog
      open={open}
      onClose={onCancel}
      title={title}
      description={text}
      size="small"
      role="alertdialog"
      focusFirst={harmless}
      footer={
        <>
          <Button ref={harmless} onClick={onCancel}>
            {cancel}
          </Button>
          <Button look={destructive ? 'destructive' : 'main'} onClick={onConfirm}>
            {confirm}
          </Button>
        </>
      }
    />
  );
};
