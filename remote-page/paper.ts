/** The check of a card that a player holds up. */
import type { RemoteCheck } from '../lib/common/remote/snapshot.ts';
import { byId } from './by-id.ts';
import { showNotice } from './notice.ts';
import { sendCommand } from './presses.ts';

const MAX_CARD = 999_999;

/**
 * While this field has the focus, in-view.ts scrolls to no panel, so the page does not jump away
 * from someone typing.
 */
export const cardField = byId<HTMLInputElement>('card-input');
const check = byId<HTMLButtonElement>('check-card-btn');

const hint = (gameStarted: boolean, shown: RemoteCheck | null) => {
  if (!gameStarted) return 'Start the game on the laptop to check cards.';
  return shown ? 'End the check on screen first.' : 'The laptop shows the card, and so does an open Game Window.';
};

export const drawPaper = (gameStarted: boolean, shown: RemoteCheck | null) => {
  check.disabled = !gameStarted || shown !== null;
  byId('paper-hint').textContent = hint(gameStarted, shown);
};

const checkCard = () => {
  const typed = cardField.value.trim();
  // Anything but plain digits becomes 0 and gets the same answer as an empty field: "12a" gives 0,
  // "007" gives 7.
  const cardNumber = /^\d+$/.test(typed) ? Number(typed) : 0;
  if (cardNumber < 1) return showNotice('Type the card number first.');
  if (cardNumber > MAX_CARD) return showNotice(`There is no card #${cardNumber}.`);
  // A press that was not sent leaves the number in the field, so it can be submitted again without
  // retyping.
  if (!sendCommand({ action: 'check-card', cardNumber })) return;
  cardField.value = '';
  // Giving up the focus also lets the page scroll to the result when it arrives.
  cardField.blur();
};

export const followPaper = () =>
  byId('paper-panel').addEventListener('submit', (event) => {
    event.preventDefault();
    checkCard();
  });
