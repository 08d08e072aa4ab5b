/** The touch slider that the cards lie in. It lives from one drawing of the hand to the next. */
import { Swiper } from 'swiper';
import { slides } from '../elements.ts';
import { state } from '../state.ts';

export const reducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches;

/** Room for two cards side by side: a tablet, and never a phone on its side. */
export const twoUpQuery = () => matchMedia('(min-width: 900px) and (min-height: 600px)');

export const cardsPerView = () => (state.cardsData.length > 1 && twoUpQuery().matches ? 2 : 1);

export let slider: Swiper | null = null;

export const activeIndex = () => slider?.activeIndex ?? 0;

export const removeSlider = () => {
  slider?.destroy();
  slider = null;
};

/** On the slides that are in the page now, at the card the player was looking at. */
export const buildSlider = (initialSlide: number, onSlideChange: () => void) => {
  slider = new Swiper(slides.parentElement as HTMLElement, {
    allowTouchMove: true,
    autoHeight: true,
    slidesPerView: cardsPerView(),
    spaceBetween: 16,
    initialSlide,
    speed: reducedMotion() ? 0 : 300,
    on: { slideChange: onSlideChange },
  });
};

/** A finger is on the cards, or has moved them. */
export const sliderTouched = () => {
  const { isTouched, isMoved } = slider?.touchEventsData ?? {};
  return Boolean(isTouched || isMoved);
};
