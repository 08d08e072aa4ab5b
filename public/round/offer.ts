/** The round as it is offered to the player, with the cards they are about to claim. */
import type { ClaimGameContext } from '../../lib/common/claims/answers.ts';
import { gameLink } from '../shared/address/game-link.ts';
import { find } from '../shared/find.ts';
import { make } from '../shared/make.ts';
import { say } from '../shared/message.ts';
import { countOfCards, roundRows } from '../shared/rows.ts';
import { showView } from '../shared/views.ts';
import { cardsInWords } from './words.ts';

const count = find<HTMLSelectElement>('count');

/**
 * The placeholder is the same in every box, so the label carries the position, counted from 1:
 * index 0 becomes "Card number 1".
 */
const numberBox = (value: string, index: number) => {
  const box = make('input', {
    value,
    maxLength: 6,
    placeholder: 'Card number',
    autocomplete: 'off',
    inputMode: 'numeric',
  });
  box.setAttribute('aria-label', `Card number ${index + 1}`);
  return box;
};

/** What the player has typed, in the order of the boxes; null for one who types none. */
export const typedNumbers = (): string[] | null =>
  find('numbers').hidden
    ? null
    : [...find('boxes').querySelectorAll('input')].map(({ value }) => value.trim()).filter(Boolean);

export const chosenCount = () => Number(count.value);

/**
 * One of three ways to claim shows: number boxes when card numbers are needed, else a line naming
 * the issued cards, else the select. The select is filled even while its row is hidden, so
 * chosenCount still has a number to give.
 */
const drawCards = (offer: Partial<ClaimGameContext>) => {
  const most = Math.max(1, Math.trunc(offer.maxCards ?? 1));
  // The usual count is held between 1 and most: with maxCards 4.7 and defaultCards 6, most is 4
  // and usual is 4 as well.
  const usual = Math.min(most, Math.max(1, Math.trunc(offer.defaultCards ?? 1)));
  const claimed = offer.cardNumbers ?? [];
  const counted = offer.alreadyClaimed ? Math.min(most, Math.max(1, offer.claimedCards ?? 1)) : usual;
  const choices = Array.from({ length: most }, (_, index) => index + 1);
  count.replaceChildren(...choices.map((cards) => make('option', { value: String(cards) }, countOfCards(cards))));
  // Set after the options are in place, since a select can only take a value that one of them has.
  count.value = String(counted);

  const issued = offer.needsCardNumbers ? 0 : (offer.issuedCards ?? 0);
  find('issued').textContent = `You were issued ${countOfCards(issued)} for this round.`;
  find('issued').hidden = !issued;
  find('count-row').hidden = Boolean(offer.needsCardNumbers || issued);
  find('numbers').hidden = !offer.needsCardNumbers;
  // Claimed numbers fill the first boxes and may outnumber the usual count: usual 2 with three
  // claimed gives three boxes, usual 4 with one claimed gives that number and three empty boxes.
  const boxes = Array.from({ length: Math.max(usual, claimed.length) }, (_, index) => claimed[index]);
  find('boxes').replaceChildren(...boxes.map((number, index) => numberBox(String(number ?? ''), index)));
};

export const showOffer = (offer: Partial<ClaimGameContext>) => {
  const paper = offer.mode === 'paper';
  find('who').textContent = offer.displayName ? `Playing as ${offer.displayName}.` : '';
  find('rows').replaceChildren(
    ...roundRows([
      ['Venue', offer.venueName],
      ['Playlist', offer.playlistName],
      ['Round', offer.roundLabel],
    ]),
  );
  drawCards(offer);
  find('mode').textContent = paper
    ? 'This counts your paper cards towards your Player Pass.'
    : 'This counts the cards you were issued towards your Player Pass.';
  for (const id of ['join', 'game']) find<HTMLAnchorElement>(id).href = gameLink('/digital', offer.gameCode);
  find('join').hidden = !(paper && offer.gameLive);
  find('game').hidden = paper;
  showView('claim');
  // Only a repeated claim changes these words; on a first one the heading and button keep what the
  // page already holds.
  if (offer.alreadyClaimed) {
    find('heading').textContent = 'Already claimed';
    find('submit').textContent = 'Update my cards';
    const cards = cardsInWords(offer.cardNumbers ?? [], offer.claimedCards ?? 0);
    say(`You are counted for this round with ${cards}.`, 'success');
  }
};
