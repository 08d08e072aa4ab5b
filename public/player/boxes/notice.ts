import { make } from '../../shared/make.ts';

/** A double tap on the button that raised the notice does not take it down unread. */
const NOTICE_DEAF_MS = 350;

interface Notice {
  overlay: HTMLElement;
  words: HTMLElement;
  ok: HTMLButtonElement;
  /** Where the player was, to go on from there. */
  before: Element | null;
}

let notice: Notice | null = null;
let shownAt = 0;

const build = (text: string, before: Element | null): Notice => {
  const words = make('p', { id: 'tb-notice-text' }, text);
  const ok = make('button', { type: 'button' }, 'OK');
  const overlay = make('div', { id: 'tb-notice' }, make('div', { className: 'tb-box' }, words, ok));
  overlay.setAttribute('role', 'alertdialog');
  overlay.setAttribute('aria-modal', 'true');
  overlay.setAttribute('aria-labelledby', words.id);
  ok.addEventListener('click', () => {
    const age = Date.now() - shownAt;
    if (age < 0 || age >= NOTICE_DEAF_MS) hideNotice();
  });
  // The button is all there is to reach while the notice is up.
  overlay.addEventListener('keydown', (event) => {
    if (event.key === 'Tab') event.preventDefault();
  });
  return { overlay, words, ok, before };
};

/** One at a time: a second one takes the place of the first. Other words in the same box would not be read out. */
export const showNotice = (text: string) => {
  const gone = notice;
  notice = build(text, gone ? gone.before : document.activeElement);
  shownAt = Date.now();
  gone?.overlay.remove();
  document.body.append(notice.overlay);
  notice.ok.focus();
};

export const hideNotice = () => {
  const gone = notice;
  notice = null;
  gone?.overlay.remove();
  if (gone?.before instanceof HTMLElement) gone.before.focus({ preventScroll: true });
};

/** For words that have since proved wrong. */
export const withdrawNotice = (text: string) => {
  if (notice?.words.textContent === text) hideNotice();
};
