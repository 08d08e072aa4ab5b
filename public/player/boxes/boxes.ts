/** The boxes by which the page speaks to the player. Their words are only ever text. */
import { make } from '../../shared/make.ts';
import { waitingMessage } from '../elements.ts';

/** "Request Sent. Waiting for host approval..." is a heading and the line under it. */
export const showWaitingMessage = (text: string) => {
  const [heading = '', line = ''] = text.split('.');
  waitingMessage.replaceChildren(make('h2', {}, heading), make('p', {}, line.trim()));
  waitingMessage.hidden = false;
};

export const hideWaitingMessage = () => {
  waitingMessage.hidden = true;
};

let bingoAlert: HTMLElement | null = null;

export const showBingoAlert = (text: string) => {
  if (bingoAlert) return;
  bingoAlert = make('div', { className: 'tb-box tb-centred' }, make('h2', {}, 'Bingo Alert!'), make('p', {}, text));
  bingoAlert.setAttribute('role', 'alert');
  document.body.append(bingoAlert);
};

export const hideBingoAlert = () => {
  bingoAlert?.remove();
  bingoAlert = null;
};
