/*
 * Shows the check in one of two dialogs, depending on whether the shared store holds a result. The
 * typed number lives in that store; submitting it calls checkCard, and once a verdict is stored
 * the number dialog closes and the result dialog takes over. The ways out of both lead through
 * endCheck, which closes the dialog in the play store and tidies up the room.
 */
import { useRef } from 'react';
import { useStore } from 'zustand';
import { Button, Dialog, Input } from '../../../ui/index.ts';
import { playStore } from '../play-store.ts';
import { SoundEffectsBar } from '../sounds/sound-effects-bar.tsx';
import { type CheckedCard, cardCheckStore, checkCard, endCheck } from './card-check.ts';
import { CardGridView } from './card-grid-view.tsx';

/**
 * Takes no arguments, so the click event of a button does not reach endCheck as its options.
 */
const end = () => endCheck();

const NumberView = ({ open }: { open: boolean }) => {
  // Kept in the store rather than here, so that a number sent from the host's phone appears in the
  // field too.
  const cardNumber = useStore(cardCheckStore, (check) => check.cardNumber);
  const field = useRef<HTMLInputElement>(null);
  const check = async () => {
    await checkCard(Number(cardNumber));
    // The field is still there after a number that is none. The next one takes its place.
    if (field.current?.value !== cardNumber) return;
    // cardNumber is still the text from the time of submitting. If 12 was sent and the field now
    // reads 13, the host is typing already and is left alone; a field that is gone gives undefined
    // and stops above as well.
    field.current.focus();
    field.current.select();
  };
  return (
    <Dialog
      open={open}
      onClose={end}
      firm={false}
      // Whoever ends a check that takes long does not wait for its verdict.
      onSubmit={() => void check()}
      title="Check Winner"
      focusFirst={field}
      footer={
        <>
          <Button onClick={end}>Cancel</Button>
          <Button type="submit" look="main">
            Check
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-5">
        <Input
          ref={field}
          value={cardNumber}
          onChange={(typed) => cardCheckStore.setState({ cardNumber: typed })}
          aria-label="Card number"
          placeholder="Card number"
          inputMode="numeric"
          autoComplete="off"
          className="h-16! text-center font-display text-title tabular-nums"
        />
        <SoundEffectsBar />
      </div>
    </Dialog>
  );
};

const ResultView = ({ open, card }: { open: boolean; card: CheckedCard }) => {
  const endButton = useRef<HTMLButtonElement>(null);
  // The description mentions the game screen only while its window is open.
  const inRoom = useStore(playStore, ({ gameWindowOpen }) => gameWindowOpen);
  const { isWin, cardNumber } = card;
  return (
    <Dialog
      open={open}
      onClose={end}
      firm
      title={isWin ? `BINGO! Card #${cardNumber} wins` : `Card #${cardNumber} — no bingo`}
      description={
        isWin
          ? `${inRoom ? 'The card is showing on the game screen. ' : ''}End the check to continue.`
          : 'Not a winner — end the check to resume the game.'
      }
      size="wide"
      focusFirst={endButton}
      footer={
        <>
          {isWin && (
            <Button onClick={() => endCheck({ fullHouse: true })} className="mr-auto">
              Continue to Full House
            </Button>
          )}
          <Button ref={endButton} look="main" onClick={end}>
            End Check
          </Button>
        </>
      }
    >
      <CardGridView {...card} />
    </Dialog>
  );
};

/** Two dialogs that take each other's place, each with its own focus: the number, then the verdict. */
export const CheckWinnerDialog = () => {
  const open = useStore(playStore, ({ dialog }) => dialog === 'check');
  // The result outlasts the end of a check, so ResultView stays mounted with open set to false
  // until openCheck clears it.
  const result = useStore(cardCheckStore, (check) => check.result);
  return (
    <>
      <NumberView open={open && !result} />
      {result && <ResultView open={open} card={result} />}
    </>
  );
};
