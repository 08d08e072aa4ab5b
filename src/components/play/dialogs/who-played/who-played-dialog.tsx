import { useEffect, useState } from 'react';
import { errorMessage } from '../../../../../lib/common/error-message.ts';
import { Button, Dialog } from '../../../../ui/index.ts';
import type { OpenState } from '../open-state.ts';

export interface WhoPlayedDialogProps extends OpenState {
  readonly gameHistoryId: string | null;
  readonly onSaved?: () => void;
}

/** Which Player Pass holders played a game on paper. So far it shows why that can't be recorded. */
export const WhoPlayedDialog = ({ open, onOpenChange, gameHistoryId }: WhoPlayedDialogProps) => {
  const [error, setError] = useState<string | null>(null);

  useEffect(() => {
    if (!open || !gameHistoryId) return;
    let current = true;
    const show = (text: string) => current && setError(text || 'Could not load this game');
    setError(null);
    coreAPI.players.listGameAttendance(gameHistoryId).then(
      (answer) => show(answer.error),
      (failure) => show(errorMessage(failure)),
    );
    return () => {
      current = false;
    };
  }, [open, gameHistoryId]);

  const close = () => onOpenChange(false);
  return (
    <Dialog
      open={open}
      onClose={close}
      title="Who played"
      footer={
        <>
          <Button onClick={close}>Cancel</Button>
          <Button look="main" disabled>
            Save
          </Button>
        </>
      }
    >
      <p
        role={error ? 'alert' : undefined}
        className={error ? 'rounded-card border border-danger-ink p-4' : 'p-4 text-muted'}
      >
        {error ?? 'Loading…'}
      </p>
    </Dialog>
  );
};
