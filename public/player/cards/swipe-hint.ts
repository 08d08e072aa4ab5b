import { storage } from '../../shared/storage/store.ts';
import { slides } from '../elements.ts';
import { state } from '../state.ts';
import { activeIndex, cardsPerView, reducedMotion, slider, sliderRests } from './slider.ts';

const HINT_SHOWN = 'bingoSwipeHintShown';
const WAIT_MS = 700;
const NUDGE_PX = 60;
const NUDGE_MS = 300;
const BACK_AFTER_MS = 350;

/** Aside, and back again. The cards themselves move, not what they lie on, which a finger can take at any time. */
const nudge = () => {
  const duration = BACK_AFTER_MS + NUDGE_MS;
  const aside = { transform: `translateX(-${NUDGE_PX}px)` };
  const way = [
    { transform: 'none', easing: 'ease' },
    { ...aside, offset: NUDGE_MS / duration },
    { ...aside, offset: BACK_AFTER_MS / duration, easing: 'ease' },
    { transform: 'none' },
  ];
  const moves = [...slides.children].map((slide) => slide.animate(way, duration));
  // A song stays under the finger that taps it.
  const goOnAt = (pace: number) => () => {
    for (const move of moves) move.playbackRate = pace;
  };
  slides.addEventListener('pointerdown', goOnAt(0));
  for (const end of ['pointerup', 'pointercancel']) window.addEventListener(end, goOnAt(1));
};

/** Nudges the first card once, so that the player learns of the next one. A finger on the cards comes first. */
export const showSwipeHintOnce = () => {
  if (state.cardsData.length <= cardsPerView() || reducedMotion() || storage.get(HINT_SHOWN)) return;
  const waiting = slider;
  setTimeout(() => {
    if (!waiting || waiting !== slider || activeIndex() !== 0 || !sliderRests()) return;
    storage.set(HINT_SHOWN, '1');
    nudge();
  }, WAIT_MS);
};
