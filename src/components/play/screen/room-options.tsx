/*
 * Lets the host choose what the Game Window shows beside the song; the boxes mirror playStore, and
 * a click goes through the night functions.
 */
import { useStore } from 'zustand';
import { Checkbox } from '../../../ui/index.ts';
import { showPlayedList } from '../night/game-window.ts';
import { displayQr } from '../night/phone-game.ts';
import { playStore } from '../play-store.ts';

/** What the Game Window shows beside the song. */
export const RoomOptions = () => {
  const { playedListShown, projectorQr, digitalActive, playerPassOn } = useStore(playStore);
  // One box serves both codes. It offers 'claim' only when no digital game runs and `playerPassOn`
  // is set, otherwise 'join'. It is ticked only if the projector shows that same code.
  const qr = digitalActive || !playerPassOn ? 'join' : 'claim';
  return (
    <div className="flex shrink-0 flex-col gap-1 border-line border-t pt-2">
      <Checkbox label="Display played songs" checked={playedListShown} onChange={showPlayedList} />
      <Checkbox
        label={`Display ${qr} QR code`}
        checked={projectorQr === qr}
        onChange={(shown) => displayQr(shown ? qr : null)}
      />
    </div>
  );
};
