import { cardNext, cardPager, cardPosition, cardPrevious, cardsView, slides } from '../elements.ts';
import { state } from '../state.ts';
import { activeIndex, cardsOnScreen, cardsPerView, slider, twoUpQuery } from './slider.ts';

/** A keyboard or a screen reader that went on into a card off screen would drag the slider out of step. */
const closeCardsOffScreen = () => {
  const onScreen = cardsOnScreen();
  for (const slide of slides.children) (slide as HTMLElement).inert = !onScreen.includes(slide);
};

/** Shown while some card is off screen. It tells positions in the hand; the headings carry the card numbers. */
export const updateCardPager = () => {
  const count = state.cardsData.length;
  const perView = cardsPerView();
  closeCardsOffScreen();
  cardPager.hidden = !slider || count <= perView;
  if (!slider || cardPager.hidden) return;
  const first = activeIndex() + 1;
  const position = perView === 1 ? `${first}` : `${first}–${Math.min(first + 1, count)}`;
  const text = `${position} of ${count}`;
  if (cardPosition.textContent !== text) cardPosition.textContent = text;
  cardPrevious.disabled = !slider.canScrollPrev();
  cardNext.disabled = !slider.canScrollNext();
};

const applyCardsPerView = () => {
  cardsView.classList.toggle('two-up', cardsPerView() === 2);
  slider?.reInit();
  updateCardPager();
};

export const watchCardPager = () => {
  cardPrevious.addEventListener('click', () => slider?.scrollPrev());
  cardNext.addEventListener('click', () => slider?.scrollNext());
  twoUpQuery().addEventListener('change', applyCardsPerView);
};
