/** The player's hand: one slide a card. */
import type { PhoneCard } from '../../../lib/common/phone-game/protocol.ts';
import { hideWaitingMessage } from '../boxes/boxes.ts';
import { autoMarkBox, autoMarkToggle, cardsView, doublesBox, slides } from '../elements.ts';
import { updateButtonState } from '../play/call-bingo.ts';
import { paintCards } from '../play/paint.ts';
import { state } from '../state.ts';
import { drawCard } from './draw-card.ts';
import { drawnCards } from './drawn-cards.ts';
import { observeCardGrids, scheduleFitCardText, stopObservingCardGrids } from './fit-text.ts';
import { updateCardPager } from './pager.ts';
import { activeIndex, buildSlider, cardsPerView, removeSlider, slider } from './slider.ts';
import { showSwipeHintOnce } from './swipe-hint.ts';

/** What the slides were drawn from. */
let drawnFrom = '';

const onSlideChange = () => {
  updateCardPager();
  updateButtonState();
};

/**
 * Puts a new hand in the page. The old slider's position is read before it is removed, and the new
 * slider is built once its slides are in place.
 */
const drawHand = (cards: readonly PhoneCard[], playlist: string) => {
  const drawn = cards.map((card) => drawCard(card, playlist));
  // Keeps the player at the same place, or at the last card of a smaller hand: from index 3 to a
  // hand of two gives index 1.
  const index = Math.min(activeIndex(), cards.length - 1);
  // Changed in place, since other modules hold this very array.
  drawnCards.splice(0, drawnCards.length, ...drawn);
  slides.replaceChildren(...drawn.map(({ slide }) => slide));
  removeSlider();
  cardsView.classList.toggle('two-up', cardsPerView() === 2);
  buildSlider(index, onSlideChange);
  scheduleFitCardText();
  observeCardGrids();
  showSwipeHintOnce();
};

export const renderCards = () => {
  const { cardsData, playlistName } = state;
  // An empty hand changes nothing here; taking cards away is left to removeCards.
  if (cardsData.length === 0) return;
  // Shown before drawing, because squares in a hidden view have no size and their titles could not
  // be fitted.
  cardsView.hidden = false;
  cardsView.classList.add('dealt');
  hideWaitingMessage();
  // Compared as text, so a hand sent again with the same content counts as unchanged. The
  // playlist's name is included because it stands in each card's heading.
  const from = JSON.stringify([playlistName, cardsData]);
  // Every reconnection sends the hand again: a press on the way to a square must still find it.
  if (!slider || from !== drawnFrom) drawHand(cardsData, playlistName);
  drawnFrom = from;
  doublesBox.checked = state.markDoubles;
  autoMarkToggle.hidden = !state.hostAutoMark;
  autoMarkBox.checked = state.autoMark;
  // Runs even when the hand was not redrawn, so that marks and buttons follow the state.
  paintCards();
  updateCardPager();
  updateButtonState();
};

export const removeCards = () => {
  cardsView.hidden = true;
  cardsView.classList.remove('dealt');
  // The observer lets go of the grids before they leave the page.
  stopObservingCardGrids();
  drawnCards.length = 0;
  slides.replaceChildren();
  removeSlider();
  updateCardPager();
};
