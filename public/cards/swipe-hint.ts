import { state } from '../state.ts';
import { storage } from '../storage/store.ts';
import { activeIndex, cardsPerView, reducedMotion, slider, sliderTouched } from './slider.ts';

const HINT_SHOWN = 'bingoSwipeHintShown';
const WAIT_MS = 700;
const NUDGE_PX = 60;
const NUDGE_MS = 300;
const BACK_AFTER_MS = 350;

/** Nudges the first card once, so that the player learns of the next one. A finger on the cards comes first. */
export const showSwipeHintOnce = () => {
  if (state.cardsData.length <= cardsPerView() || reducedMotion() || storage.get(HINT_SHOWN)) return;
  const nudged = slider;
  const undisturbed = () => nudged && nudged === slider && !sliderTouched();
  setTimeout(() => {
    if (!nudged || !undisturbed() || activeIndex() !== 0 || nudged.animating) return;
    storage.set(HINT_SHOWN, '1');
    nudged.setTransition(NUDGE_MS);
    nudged.setTranslate(nudged.getTranslate() - NUDGE_PX);
    setTimeout(() => {
      if (undisturbed()) nudged.slideTo(activeIndex(), NUDGE_MS);
    }, BACK_AFTER_MS);
  }, WAIT_MS);
};
