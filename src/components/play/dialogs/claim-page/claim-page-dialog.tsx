import { useState } from 'react';
import { errorMessage } from '../../../../../lib/common/error-message.ts';
import { Button, Dialog, toast } from '../../../../ui/index.ts';
import type { OpenState } from '../open-state.ts';

/** Where the host opens the page on which players claim a Player Pass. */
export const ClaimPageDialog = ({ open, onOpenChange }: OpenState) => {
  const [busy, setBusy] = useState(false);
  const close = () => onOpenChange(false);

  const start = async () => {
    setBusy(true);
    const { error } = await coreAPI.players.startClaimTunnel().catch((failure) => ({ error: errorMessage(failure) }));
    setBusy(false);
    toast({ title: 'Could not open the claim page', description: error, variant: 'destructive' });
  };

  return (
    <Dialog open={open} onClose={close} title="Player Pass QR" footer={<Button onClick={close}>Close</Button>}>
      <div className="flex flex-col gap-4">
        <p>
          Open the claim page so players can scan a code and keep their games and wins. Players reach it over the
          internet on their own phones — they do not need to be on your Wi-Fi.
        </p>
        <p className="text-muted text-small">
          This uses the same connection a digital game does, so you can run one or the other. Starting a digital game
          takes it over automatically and players keep the same claim page.
        </p>
        <Button look="main" busy={busy} onClick={start} className="w-full">
          {busy ? 'Opening…' : 'Open the claim page'}
        </Button>
      </div>
    </Dialog>
  );
};
