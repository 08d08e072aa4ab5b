import { make } from '../../shared/make.ts';
import { cardsView, joinForm } from '../elements.ts';
import { state } from '../state.ts';
import { hideWaitingMessage } from './boxes.ts';
import { releaseWakeLock } from './wake-lock.ts';

const SHOWN_MS = 5000;

const box = make('div', { id: 'error-message', className: 'tb-box tb-box-error tb-centred', hidden: true });
box.setAttribute('role', 'alert');

/** Tells that a saved game is lost, and ends at the join form. A player who has joined by then stays at their cards. */
export const showErrorMessage = (text: string) => {
  box.replaceChildren(make('h2', {}, 'Oops!'), make('p', {}, text));
  box.hidden = false;
  document.body.append(box);
  setTimeout(() => {
    box.hidden = true;
    if (state.playerId) return;
    joinForm.hidden = false;
    cardsView.hidden = true;
    releaseWakeLock();
    hideWaitingMessage();
  }, SHOWN_MS);
};
