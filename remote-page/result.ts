/** The check that is on the laptop's screen. */
import { checkWords } from '../lib/common/phone-game/check-words.ts';
import type { RemoteCheck } from '../lib/common/remote/snapshot.ts';
import { byId } from './by-id.ts';
import { drawChips } from './chips.ts';
import { sendCommand } from './presses.ts';

export const resultPanel = byId('result-panel');
const title = byId('result-title');
const nameLine = byId('result-name');
const chips = byId('result-cards');
const detail = byId('result-detail');
const endCheck = byId('end-check-btn');
const fullHouse = byId('full-house-btn');

interface Look {
  tone: 'busy' | 'win' | 'loss';
  title: string;
  name: string;
  cards: RemoteCheck['cards'];
  detail: string;
}

const cardOf = ({ cardNumber }: RemoteCheck) => (cardNumber === null ? '' : `Card #${cardNumber}`);
/**
 * A paper check goes by its card, any other kind by the player's name.
 */
const callerOf = (check: RemoteCheck) => (check.kind === 'paper' ? cardOf(check) : check.playerName || 'Player');

/**
 * The order of the cases matters: busy comes before an error, and an error before the verdict, so
 * a failed check is never drawn as a win even if isWin is set.
 */
const lookOf = (check: RemoteCheck): Look => {
  const { busy, error, isWin, cardNumber, playerName, unseen } = check;
  if (busy) return { tone: 'busy', title: 'Checking…', name: playerName || cardOf(check), cards: [], detail: '' };
  const name = callerOf(check);
  if (error) {
    const advice = `${error} Look at the laptop before telling the player anything.`;
    return { tone: 'loss', title: 'Check failed', name, cards: [], detail: advice };
  }
  // Stands in when the check lists no cards: number 12 with isWin true and an empty list gives one
  // winning chip for card 12.
  const only = cardNumber === null ? [] : [{ cardNumber, isWin }];
  const cards = check.cards.length > 0 ? check.cards : only;
  const words = checkWords({ isWin, cardNumber, cards, unseen });
  return {
    tone: isWin ? 'win' : 'loss',
    title: words.title,
    name,
    cards,
    detail: words.text,
  };
};

export const drawResult = (check: RemoteCheck | null) => {
  resultPanel.hidden = !check;
  // The old texts stay in the hidden panel; the next check overwrites them all.
  if (!check) return;
  const look = lookOf(check);
  resultPanel.dataset.tone = look.tone;
  title.textContent = look.title;
  nameLine.textContent = look.name;
  drawChips(chips, look.cards);
  detail.textContent = look.detail;
  // While busy neither button shows. A loss leaves only this one, as the main button; a win shows
  // both.
  endCheck.hidden = look.tone === 'busy';
  endCheck.classList.toggle('main', look.tone === 'loss');
  fullHouse.hidden = look.tone !== 'win';
};

export const followResult = () => {
  // Both buttons send the same action and so share one key in sendCommand: tapped within 400 ms of
  // each other, only the first goes out and decides about the full house.
  endCheck.addEventListener('click', () => sendCommand({ action: 'end-check', fullHouse: false }));
  fullHouse.addEventListener('click', () => sendCommand({ action: 'end-check', fullHouse: true }));
};
