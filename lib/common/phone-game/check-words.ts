import type { CardVerdict } from '../game/patterns.ts';

/** Whether there is a prize for the card. */
export const winsNow = ({ isWin, wonBefore }: CardVerdict): boolean => isWin && !wonBefore;

/** What the host reads of a call that waits, by the cards of the player, on the laptop and on their phone. */
export const callWords = (cards: readonly CardVerdict[]): string => {
  const [first, ...more] = cards.filter(winsNow);
  if (!first) return cards.some(({ isWin }) => isWin) ? 'Has won already' : 'No bingo';
  return more.length === 0 ? `Bingo on card #${first.cardNumber}` : `Bingo on ${more.length + 1} cards`;
};

interface Checked {
  readonly isWin: boolean;
  /** The one that the room sees, if it has a screen. */
  readonly cardNumber: number | null;
  readonly cards: readonly CardVerdict[];
  /** There is no Game Window that would show the card. */
  readonly unseen?: boolean;
}

/** What the host reads of a check, in the same places. */
export const checkWords = ({ isWin, cardNumber, cards, unseen }: Checked): { title: string; text: string } => {
  if (!isWin) {
    const who = cards.length > 1 ? 'None of their cards is a winner.' : 'This card is not a winner.';
    return { title: 'No Bingo', text: `${who} End the check to resume.` };
  }
  if (cards.some((card) => card.cardNumber === cardNumber && card.wonBefore)) {
    return { title: 'Won already', text: `Card #${cardNumber} has had its prize for this pattern.` };
  }
  const wins = cards.filter(winsNow).length;
  if (unseen) {
    const won = wins > 1 ? `${wins} cards have bingo.` : `Card #${cardNumber} has bingo.`;
    return { title: 'BINGO!', text: `${won} End the check to continue.` };
  }
  const which = wins > 1 ? `${wins} cards have bingo. Card #${cardNumber} is` : `Card #${cardNumber} has bingo and is`;
  return { title: 'BINGO!', text: `${which} showing on the game screen.` };
};
