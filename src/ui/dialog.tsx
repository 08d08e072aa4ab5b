import clsx from 'clsx';
import { X } from 'lucide-react';
import { Dialog as Radix } from 'radix-ui';
import { type FormEvent, type ReactNode, type RefObject, type SyntheticEvent, useEffect, useRef } from 'react';
import { rememberOpener, returnToOpener } from './focus.ts';
import { IconButton } from './icon-button.tsx';

/** A question is never under a window that stands above the console's right edge. */
const BESIDE = 'right-(--beside) w-[calc(100vw-3rem-var(--beside))]';

const widths = {
  small: `${BESIDE} max-w-md`,
  normal: `${BESIDE} max-w-xl`,
  wide: `${BESIDE} max-w-2xl`,
  large: 'w-[calc(100vw-3rem)] max-w-4xl',
  full: 'w-[calc(100vw-3rem)] max-w-6xl',
};

/** The longest that systems take between the two halves of a double click. */
const DOUBLE_CLICK_MS = 500;

export interface DialogProps {
  open: boolean;
  /** Escape, a press beside the dialog, or its close button. */
  onClose: () => void;
  title: string;
  description?: ReactNode;
  children?: ReactNode;
  /** The buttons, the main one last. */
  footer?: ReactNode;
  /**
   * Makes the dialog one form: Enter does what its submit button does. A promise that this answers is a save: until it is
   * settled, the dialog can be neither changed nor closed, so that a late save never meets what was opened after it.
   */
  onSubmit?: () => unknown;
  size?: keyof typeof widths;
  /** Work is running that must not be walked away from: nothing closes the dialog. */
  locked?: boolean;
  /** A press beside it leaves it open: it has to be read, or holds what was typed, as every form does. */
  firm?: boolean;
  /** Has the focus first; without it the first control has. */
  focusFirst?: RefObject<HTMLElement | null>;
  role?: 'dialog' | 'alertdialog';
}

export const Dialog = ({
  open,
  onClose,
  title,
  description,
  children,
  footer,
  onSubmit,
  size = 'normal',
  locked,
  firm = onSubmit !== undefined,
  focusFirst,
  role = 'dialog',
}: DialogProps) => {
  const shade = useRef<HTMLDivElement>(null);
  const openedAt = useRef(0);
  const Body = onSubmit ? 'form' : 'div';
  /** Null also for a dialog that was opened again since. */
  const saving = useRef<Promise<unknown> | null>(null);
  useEffect(() => {
    if (!open) saving.current = null;
  }, [open]);
  const submit =
    onSubmit &&
    (async (event: FormEvent) => {
      event.preventDefault();
      // The browser takes the focus out of a closed dialog only with the next frame.
      if (!open) return;
      const save = Promise.resolve(onSubmit());
      saving.current = save;
      await save.finally(() => {
        if (saving.current === save) saving.current = null;
      });
    });
  const waitForSave = (event: SyntheticEvent) => {
    if (!saving.current) return;
    event.preventDefault();
    event.stopPropagation();
  };
  return (
    <Radix.Root open={open} onOpenChange={(next) => !next && !locked && !saving.current && onClose()}>
      <Radix.Portal>
        <Radix.Overlay
          ref={shade}
          // A press beside the dialog, or the second one on the button that opened it, leaves the keys to the dialog.
          onMouseDown={(event) => event.preventDefault()}
          className="fixed inset-0 z-40 animate-fade bg-shade data-[state=closed]:animate-leave"
        />
        <Radix.Content
          role={role}
          // It stays in sight for a moment: a second press of Enter must not do its work again.
          inert={!open}
          onClickCapture={waitForSave}
          onKeyDownCapture={waitForSave}
          onMouseDownCapture={waitForSave}
          {...(description ? {} : { 'aria-describedby': undefined })}
          // A toast or a message box above the dialog is not "beside" it, nor is a second press on the button that opened it.
          onPointerDownOutside={(event) => {
            const { target, timeStamp } = event.detail.originalEvent;
            if (firm || target !== shade.current || timeStamp - openedAt.current < DOUBLE_CLICK_MS)
              event.preventDefault();
          }}
          onOpenAutoFocus={(event) => {
            openedAt.current = performance.now();
            rememberOpener(event.target as Element);
            if (!focusFirst?.current) return;
            event.preventDefault();
            focusFirst.current.focus();
          }}
          onCloseAutoFocus={(event) => {
            event.preventDefault();
            returnToOpener(event.target as Element);
          }}
          className={clsx(
            'fixed inset-0 z-40 m-auto flex h-fit max-h-[calc(100vh-2*var(--message-line))] animate-rise flex-col rounded-card border border-line bg-surface shadow-float outline-none data-[state=closed]:animate-leave',
            widths[size],
          )}
        >
          <Body className="flex min-h-0 flex-1 flex-col" onSubmit={submit}>
            <header className={clsx('pt-5 pb-4 pl-6', role === 'dialog' ? 'pr-16' : 'pr-6')}>
              <Radix.Title className="wrap-anywhere line-clamp-3 font-display text-dialog">{title}</Radix.Title>
              {description && (
                <Radix.Description asChild>
                  <div className="mt-1.5 text-muted">{description}</div>
                </Radix.Description>
              )}
            </header>
            {children && <div className="min-h-0 flex-1 overflow-y-auto px-6 pt-1 pb-5">{children}</div>}
            {footer && (
              <footer className="flex flex-wrap justify-end gap-3 border-line border-t px-6 py-4">{footer}</footer>
            )}
          </Body>
          {/* Last, so that the focus starts at what the dialog is for. */}
          {!locked && role === 'dialog' && (
            <IconButton icon={X} label="Close" compact onClick={onClose} className="absolute top-4.5 right-4" />
          )}
        </Radix.Content>
      </Radix.Portal>
    </Radix.Root>
  );
};
