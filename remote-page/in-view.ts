/** Brings what has just changed before the host's eyes, and leaves the page where it is when they have it. */
import { callsPanel } from './calls.ts';
import { cardField } from './paper.ts';
import { resultPanel } from './result.ts';

/** So much of a panel has to be on the screen, in pixels. */
const PEEK = 80;

const callsInView = ({ top, bottom }: DOMRect) => bottom > PEEK && top <= innerHeight - PEEK;

const resultInView = ({ top, bottom, height }: DOMRect) =>
  height > innerHeight ? top >= 0 && top <= innerHeight - PEEK : top >= 0 && bottom <= innerHeight;

const bringIntoView = (panel: HTMLElement, inView: (place: DOMRect) => boolean, block: ScrollLogicalPosition) => {
  const typing = document.activeElement === cardField;
  if (panel.hidden || typing || inView(panel.getBoundingClientRect())) return;
  panel.scrollIntoView({ behavior: 'smooth', block });
};

export const bringCallsIntoView = () => bringIntoView(callsPanel, callsInView, 'start');
export const bringResultIntoView = () => bringIntoView(resultPanel, resultInView, 'nearest');
