/*
 * Lets the host open and stop the claim page and put its QR code on the game window. The address
 * in the play store decides which view is shown: without one the offer to open the page, with one
 * the code, the address and the controls. Opening and stopping set no address here; the view
 * changes once the store does.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { Button, Dialog } from '../../../../ui/index.ts';
import { showQr } from '../../night/game-window.ts';
import { openClaimPage } from '../../night/phone-game.ts';
import { playStore } from '../../play-store.ts';
import type { OpenState } from '../open-state.ts';

/**
 * Gives the QR picture for an address, or null while there is no address, while the picture is
 * being made and when making it failed.
 */
const useQrPicture = (address: string | null) => {
  const [picture, setPicture] = useState<string | null>(null);
  useEffect(() => {
    // Belongs to one run of the effect. The cleanup clears it, so a picture that arrives after the
    // address has changed is dropped and cannot appear above the wrong address.
    let current = true;
    const show = (drawn: string | null) => current && setPicture(drawn);
    // Removes the previous picture at once, since the old code would otherwise stay up until the
    // new one is ready.
    show(null);
    if (address) {
      // The address below it can be read all the same.
      coreAPI.system.getQRDataURL(address, { width: 240, margin: 1 }).then(show, () => show(null));
    }
    return () => {
      current = false;
    };
  }, [address]);
  return picture;
};

/**
 * While a digital game is active a sentence takes the place of the stop button, so the host cannot
 * close the page from here under a running game.
 */
const OpenPage = ({ address, busy, onStop }: { address: string; busy: boolean; onStop: () => void }) => {
  const { projectorQr, digitalActive } = useStore(playStore);
  const picture = useQrPicture(address);
  // Read from the store and not kept here, so the button still tells the truth after the dialog
  // has been closed and opened again.
  const isShown = projectorQr === 'claim';
  return (
    <>
      <div className="size-62 self-center rounded-control bg-white p-1">
        {picture && <img src={picture} alt="Player Pass QR" className="size-60" />}
      </div>
      <p className="select-text text-center wrap-anywhere">{address}</p>
      <Button
        look={isShown ? 'destructive' : 'main'}
        onClick={() => showQr(isShown ? null : 'claim')}
        className="w-full"
      >
        {isShown ? 'Hide from Game Window' : 'Show on Game Window'}
      </Button>
      {digitalActive ? (
        <p className="text-muted text-small">
          Players reach this through your digital game, so it stays up for as long as the game does.
        </p>
      ) : (
        <Button busy={busy} onClick={onStop} className="w-full">
          {busy ? 'Closing…' : 'Stop the claim page'}
        </Button>
      )}
    </>
  );
};

const ClosedPage = ({ busy, onStart }: { busy: boolean; onStart: () => void }) => (
  <>
    <p>
      Open the claim page so players can scan a code and keep their games and wins. Players reach it over the internet
      on their own phones — they do not need to be on your Wi-Fi.
    </p>
    <p className="text-muted text-small">
      This uses the same connection a digital game does, so you can run one or the other. Starting a digital game takes
      it over automatically and players keep the same claim page.
    </p>
    <Button look="main" busy={busy} onClick={onStart} className="w-full">
      {busy ? 'Opening…' : 'Open the claim page'}
    </Button>
  </>
);

/** Where the host opens and stops the page on which players claim a Player Pass, and puts its code before the room. */
export const ClaimPageDialog = ({ open, onOpenChange }: OpenState) => {
  const address = useStore(playStore, ({ claimUrl }) => claimUrl);
  // One flag serves opening and stopping, as only one of the two views is up at a time. It lives
  // here because the views replace each other when the address comes or goes, and a flag inside
  // them would be lost.
  const [busy, setBusy] = useState(false);
  const close = () => onOpenChange(false);
  /** The core says by itself where the page is from then on. */
  const change = async (work: () => Promise<unknown>) => {
    setBusy(true);
    // A failure is swallowed so that the next line is reached; otherwise the button would stay
    // busy. The view then remains as it was and the host can try again.
    await work().catch(() => {});
    setBusy(false);
  };

  return (
    <Dialog open={open} onClose={close} title="Player Pass QR" footer={<Button onClick={close}>Close</Button>}>
      <div className="flex flex-col gap-4">
        {address ? (
          <OpenPage address={address} busy={busy} onStop={() => change(() => coreAPI.players.stopClaimTunnel())} />
        ) : (
          <ClosedPage busy={busy} onStart={() => change(openClaimPage)} />
        )}
      </div>
    </Dialog>
  );
};
