/** What the page's markup holds. The page's script runs once all of it is read. */
import { find } from '../shared/find.ts';

/**
 * querySelector gives null when nothing matches and the cast hides that from the compiler, so the
 * markup must keep a .logo element.
 */
export const logo = document.querySelector('.logo') as HTMLImageElement;

export const joinForm = find<HTMLFormElement>('join-form');
export const codeField = find<HTMLInputElement>('code');
export const nameField = find<HTMLInputElement>('name');
/**
 * offerCardCounts rebuilds its options, and data-chosen is '1' once the number is the player's own
 * choice.
 */
export const cardCount = find<HTMLSelectElement>('cards');
/**
 * Its disabled state doubles as the guard in pressJoin against a second request.
 */
export const joinButton = find<HTMLButtonElement>('join');

export const waitingMessage = find('waiting-message');
export const connectionBanner = find('connection-banner');

export const cardsView = find('cards-view');
export const slides = find('card-slides');
export const cardPager = find('card-pager');
export const cardPrevious = find<HTMLButtonElement>('card-prev');
export const cardPosition = find('card-pager-label');
export const cardNext = find<HTMLButtonElement>('card-next');
export const autoMarkToggle = find('auto-mark-toggle');
export const autoMarkBox = find<HTMLInputElement>('auto-mark');
export const doublesBox = find<HTMLInputElement>('mark-doubles');
export const callBingo = find<HTMLButtonElement>('call-bingo');
