/*
 * Turns questions to the host into promises. A call made through `useDialogs` joins a chain kept
 * in a ref, and when its turn comes the provider's state holds it along with the function that
 * answers it. A button or closing the dialog settles the promise, which lets the next question
 * through.
 */
import { createContext, type ReactNode, use, useCallback, useMemo, useRef, useState } from 'react';
import { Button, Dialog, useLastValue } from '../../ui/index.ts';

interface Asked {
  readonly kind: 'notice' | 'confirm';
  readonly message: string;
  readonly answer: (yes: boolean) => void;
}

interface Dialogs {
  /** Tells the host something, until they have read it. */
  alert(message: string): Promise<void>;
  /** Closing the question in any other way is a no. */
  confirm(message: string): Promise<boolean>;
}

const DialogContext = createContext<Dialogs | null>(null);

export const useDialogs = (): Dialogs => {
  const dialogs = use(DialogContext);
  if (!dialogs) throw new Error('useDialogs must be used within DialogProvider');
  return dialogs;
};

/** Gives the screen inside it one dialog to tell and ask with. A question that comes while one is open waits for it. */
export const DialogProvider = ({ children }: { children: ReactNode }) => {
  const [asked, setAsked] = useState<Asked | null>(null);
  // Sits on OK or on No, so the button the dialog is told to focus is never Yes.
  const harmless = useRef<HTMLButtonElement>(null);
  const turn = useRef<Promise<unknown>>(Promise.resolve());

  const ask = useCallback((kind: Asked['kind'], message: string) => {
    // With A open, B waits for A and C for B, because `turn` moves on at the call and not at the
    // answer. The inner promise is only ever resolved, so no rejection can break the chain.
    const answered = turn.current.then(() => new Promise<boolean>((answer) => setAsked({ kind, message, answer })));
    turn.current = answered;
    return answered;
  }, []);
  const dialogs = useMemo<Dialogs>(
    () => ({
      alert: async (message) => void (await ask('notice', message)),
      confirm: (message) => ask('confirm', message),
    }),
    [ask],
  );

  // `asked` is null once answered, so the wording is read from here and only `open` follows
  // `asked`.
  const shown = useLastValue(asked);
  const close = (yes: boolean) => {
    setAsked(null);
    asked?.answer(yes);
  };
  return (
    <DialogContext value={dialogs}>
      {children}
      {shown && (
        <Dialog
          open={asked !== null}
          onClose={() => close(false)}
          title={shown.kind === 'notice' ? 'Notice' : 'Confirm'}
          size="small"
          role="alertdialog"
          focusFirst={harmless}
          footer={
            shown.kind === 'notice' ? (
              <Button ref={harmless} onClick={() => close(false)}>
                OK
              </Button>
            ) : (
              <>
                <Button ref={harmless} onClick={() => close(false)}>
                  No
                </Button>
                <Button look="main" onClick={() => close(true)}>
                  Yes
                </Button>
              </>
            )
          }
        >
          <p className="wrap-anywhere whitespace-pre-line">{shown.message}</p>
        </Dialog>
      )}
    </DialogContext>
  );
};
