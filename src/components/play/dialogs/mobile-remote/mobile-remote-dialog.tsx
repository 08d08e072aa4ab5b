/*
 * Starts and stops the phone remote and shows what a phone needs to get in: the QR code, the
 * address and the PIN. The buttons only ask the core; they set no state here. The dialog turns
 * from "Off" to "Active" and back when useRemote hears from the core, so a start or stop from
 * elsewhere shows just the same. The white box keeps its size while the QR code is still being
 * drawn.
 */
import { TriangleAlert } from 'lucide-react';
import { Badge, Button, Dialog } from '../../../../ui/index.ts';
import type { OpenState } from '../open-state.ts';
import { useRemote } from './use-remote.ts';

/**
 * Rendered only for a count above 0. The alert role lets screen readers announce it when it
 * appears while the dialog is open.
 */
const WrongPins = ({ count }: { count: number }) => (
  <p role="alert" className="flex gap-3 rounded-card border border-warning-ink bg-raised p-4">
    <TriangleAlert aria-hidden className="size-6 shrink-0 text-warning-ink" />
    <span>
      {count === 1 ? '1 wrong PIN has been tried on the remote.' : `${count} wrong PINs have been tried on the remote.`}{' '}
      If that wasn't you, stop and start the remote for a new PIN.
    </span>
  </p>
);

/** Lets the host's phone in. The remote goes on when the dialog closes, and when the host leaves the screen. */
export const MobileRemoteDialog = ({ open, onOpenChange }: OpenState) => {
  // Called whether the dialog is open or not, so news that comes while it is closed, such as wrong
  // PINs, is there at the next opening as long as this component stays mounted.
  const { access, picture, wrongPins } = useRemote();
  const close = () => onOpenChange(false);
  return (
    <Dialog
      open={open}
      onClose={close}
      title="Mobile Remote"
      footer={
        <>
          <Button onClick={close}>Close</Button>
          {access ? (
            <Button look="destructive" onClick={() => coreAPI.remote.stop()}>
              Stop Remote
            </Button>
          ) : (
            <Button look="main" onClick={() => coreAPI.remote.start()}>
              Start Remote
            </Button>
          )}
        </>
      }
    >
      <div className="flex flex-col items-start gap-4">
        <Badge tone={access ? 'accent' : 'plain'}>{access ? 'Active' : 'Off'}</Badge>
        {access ? (
          <div className="flex flex-wrap items-center gap-6">
            <div className="size-55 overflow-hidden rounded-card bg-white">
              {picture && <img src={picture} alt="Remote QR" />}
            </div>
            <div className="flex flex-col gap-4">
              <p className="select-text text-lead">{access.url}</p>
              <p className="text-lead">
                PIN: <b className="select-text text-title tabular-nums tracking-[0.2em]">{access.pin}</b>
              </p>
            </div>
          </div>
        ) : (
          <p className="text-balance">Start the remote server to control the game from your phone over local Wi-Fi.</p>
        )}
        {wrongPins > 0 && <WrongPins count={wrongPins} />}
      </div>
    </Dialog>
  );
};
