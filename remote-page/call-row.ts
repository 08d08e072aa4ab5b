/** One waiting call. The row stays the same element while the call waits: a new one would swallow the tap that is just being made. */
import { callWords, winsNow } from '../lib/common/phone-game/check-words.ts';
import type { RemoteCall } from '../lib/common/remote/snapshot.ts';
import { make } from '../public/shared/make.ts';
import { drawChips } from './chips.ts';
import { sendCommand } from './presses.ts';

/**
 * One winning card is enough for the trophy; the cross means that a verdict is in and none of its
 * cards wins now.
 */
const markOf = ({ verdict }: RemoteCall) => {
  if (!verdict) return '…';
  return verdict.some(winsNow) ? '🏆' : '✕';
};

/**
 * Without a verdict or a pending read, the issued numbers stand in: 12 and 15 give "Holds 12, 15",
 * and an empty list gives a dash.
 */
const wordsOn = ({ verdict, pending, issuedCards }: RemoteCall) => {
  if (!verdict) return pending ? 'Reading cards…' : `Holds ${issuedCards.join(', ') || '—'}`;
  return callWords(verdict);
};

/**
 * The click handler keeps this callId for good, so a row must not be reused for another call; draw
 * only changes what the elements show.
 */
export const createCallRow = (callId: string) => {
  const mark = make('span', { className: 'mark' });
  const name = make('p', { className: 'name' });
  const words = make('p');
  const chips = make('ul', { className: 'chips' });
  const check = make('button', { type: 'button' });
  check.addEventListener('click', () => sendCommand({ action: 'check-call', callId }));
  const element = make('li', {}, mark, make('div', {}, name, words), chips, check);

  const draw = (call: RemoteCall, checking: boolean) => {
    mark.textContent = markOf(call);
    name.textContent = call.playerName || 'Player';
    words.textContent = wordsOn(call);
    drawChips(chips, call.verdict ?? []);
    element.classList.toggle('win', !!call.verdict?.some(winsNow));
    check.textContent = checking ? 'Checking…' : 'Check';
    check.disabled = checking;
  };
  return { element, draw };
};
