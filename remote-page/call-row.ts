/** One waiting call. The row stays the same element while the call waits: a new one would swallow the tap that is just being made. */
import type { RemoteCall } from '../lib/common/remote/snapshot.ts';
import { make } from '../public/shared/make.ts';
import { drawChips } from './chips.ts';
import { sendCommand } from './presses.ts';

const markOf = ({ verdict }: RemoteCall) => {
  if (!verdict) return '…';
  return verdict.some(({ isWin }) => isWin) ? '🏆' : '✕';
};

const wordsOn = ({ verdict, pending, issuedCards }: RemoteCall) => {
  if (!verdict) return pending ? 'Reading cards…' : `Holds ${issuedCards.join(', ') || '—'}`;
  const [first, ...others] = verdict.filter(({ isWin }) => isWin);
  if (!first) return 'No bingo';
  return others.length > 0 ? `Bingo on ${others.length + 1} cards` : `Bingo on card #${first.cardNumber}`;
};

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
    element.classList.toggle('win', !!call.verdict?.some(({ isWin }) => isWin));
    check.textContent = checking ? 'Checking…' : 'Check';
    check.disabled = checking;
  };
  return { element, draw };
};
