/*
 * Opens whenever the failure text is not null and offers two ways out, both through onClose:
 * Dismiss, or Help at the matching question. It keeps no open state of its own, so it stays up
 * until the owner of the text sets it back to null.
 */
import { TriangleAlert } from 'lucide-react';
import { useRef } from 'react';
import { useNavigate } from 'react-router';
import { Button, Dialog, useLastValue } from '../../../../ui/index.ts';
import { TUNNEL_HELP_QUESTION } from '../../play-tables.ts';

/** Says that phones cannot reach the game, and what usually helps, until the host has read it. */
export const TunnelFailureDialog = ({
  detail,
  onClose,
}: {
  /** Null while nothing failed; an empty text is a failure without a reason. */
  detail: string | null;
  /**
   * Must make the detail null, since nothing else here closes the dialog.
   */
  onClose: () => void;
}) => {
  const navigate = useNavigate();
  const dismiss = useRef<HTMLButtonElement>(null);
  // Only the Details line uses this; opening goes by the detail itself. An empty text therefore
  // opens the dialog but leaves that line out.
  const shown = useLastValue(detail);
  return (
    <Dialog
      open={detail !== null}
      onClose={onClose}
      firm
      focusFirst={dismiss}
      title="The secure connection (FRPC) could not start"
      description={<span className="sr-only">Why phones cannot reach the game, and how to fix it.</span>}
      footer={
        <>
          <Button ref={dismiss} onClick={onClose}>
            Dismiss
          </Button>
          <Button
            look="main"
            onClick={() => {
              // Closed before leaving, because the dialog's state belongs to its owner and a
              // change of page need not clear it.
              onClose();
              // The question travels in the router's state, so the address stays plain /help.
              navigate('/help', { state: { question: TUNNEL_HELP_QUESTION } });
            }}
          >
            Open Help
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-4">
        <p>Phones cannot reach your game until it does.</p>
        <p className="flex gap-3 rounded-card border border-warning-ink bg-raised p-4">
          <TriangleAlert aria-hidden className="size-6 shrink-0 text-warning-ink" />
          <span>
            This is usually caused by your <b>antivirus software quarantining and blocking the file</b>. It is quite
            common and easy to resolve.
          </span>
        </p>
        <p>Check Help for how to resolve it, then try again.</p>
        {shown && <p className="wrap-anywhere text-muted text-small">Details: {shown}</p>}
      </div>
    </Dialog>
  );
};
