/*
 * Shows one message at a time; a new one replaces it and restarts the five seconds, and a tap
 * hides it.
 */
import { byId } from './by-id.ts';

const NOTICE_MS = 5000;

const bar = byId('notice');
let hiding: number | undefined;

const hide = () => {
  bar.hidden = true;
};
bar.addEventListener('click', hide);

export const showNotice = (message: string) => {
  clearTimeout(hiding);
  bar.textContent = message;
  bar.hidden = false;
  hiding = setTimeout(hide, NOTICE_MS);
};
