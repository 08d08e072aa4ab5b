import { playStore } from '../play-store.ts';
import { mayPress, pressOfKey } from './presses.ts';

/** Where letters are typed. An open list looks for its entries by them. */
const TYPED_IN = 'input:not([type=checkbox]), textarea, [contenteditable], select:open';

/** Also one that is only closing. */
const DIALOG = '[role=dialog], [role=alertdialog]';

/** The keys of a night. They are silent in every dialog and question, and while the screen is covered. */
export const pressKey = (event: KeyboardEvent) => {
  const press = pressOfKey(event.key.toLowerCase());
  const { target, repeat, ctrlKey, altKey, metaKey } = event;
  const isTyped = target instanceof Element && target.closest(TYPED_IN);
  if (!press || repeat || isTyped || ctrlKey || altKey || metaKey) return;
  if (playStore.getState().loadingMessage !== null || document.querySelector(DIALOG)) return;
  // The key that opens Check Winner is not typed into its field.
  event.preventDefault();
  if (mayPress(press)) press.act();
};
