/** The touch slider that the cards lie in. It lives from one drawing of the hand to the next. */
import createSlider, { type EmblaCarouselType } from 'embla-carousel';
import { slides } from '../elements.ts';
import { state } from '../state.ts';

export const reducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches;

/** Room for two cards side by side: a tablet, and never a phone on its side. */
export const twoUpQuery = () => matchMedia('(min-width: 900px) and (min-height: 600px)');

export const cardsPerView = () => (state.cardsData.length > 1 && twoUpQuery().matches ? 2 : 1);

export let slider: EmblaCarouselType | null = null;

/** The first card on the screen. */
export const activeIndex = () => slider?.selectedScrollSnap() ?? 0;

export const cardsOnScreen = () => [...slides.children].slice(activeIndex(), activeIndex() + cardsPerView());

/** As tall as what is on the screen, whatever the other cards need. */
export const fitSliderHeight = () => {
  const height = Math.max(0, ...cardsOnScreen().map((card) => (card as HTMLElement).offsetHeight));
  if (height > 0) slides.style.height = `${height}px`;
};

export const removeSlider = () => {
  slider?.destroy();
  slider = null;
};

/** On the slides that are in the page now, at the card the player was looking at. */
export const buildSlider = (startIndex: number, onSlideChange: () => void) => {
  const still = reducedMotion();
  const built = createSlider(slides.parentElement as HTMLElement, {
    align: 'start',
    startIndex,
    watchSlides: false,
    ...(still && { duration: 0 }),
  });
  built.on('select', () => {
    fitSliderHeight();
    onSlideChange();
  });
  // What a finger lets go would otherwise glide on.
  if (still) built.on('pointerUp', () => built.scrollTo(activeIndex(), true));
  slider = built;
};

/** No finger is on the cards, and none has set them moving. */
export const sliderRests = () => {
  const { dragHandler, scrollBody } = slider?.internalEngine() ?? {};
  return Boolean(scrollBody?.settled() && !dragHandler?.pointerDown());
};
