/** Makes a song title as small as its square needs, so that none is cut off. */
import { slides } from '../elements.ts';
import { look } from '../theme/look.ts';
import { keepCallBingoInView } from './call-in-view.ts';
import { drawnCards } from './drawn-cards.ts';
import { cardsOnScreen, fitSliderHeight } from './slider.ts';

const CARD_TEXT_FLOOR_PX = 9;
/** A narrower screen than this is one that the player has zoomed. */
const NARROWEST_PX = 320;
/** How large titles get where a theme makes them as large as their squares allow. */
const CARD_TEXT_MAX_PX = 44;
/** On either side of a title. */
const PADDING_PX = 2;
/** What a framed square keeps free between its title and the frame. */
const GLOW_INSET_PX = 6;
/** How far a won square's tick reaches down from its top. */
const TICK_PX = 14;
/** The text size of a phone on which nobody has changed it. */
const USUAL_TEXT_PX = 17;
/** Browsers round the places of letters. */
const HAIR_PX = 0.1;
const TITLES_A_FRAME = 25;

interface Fit {
  title: HTMLElement;
  /** What the size depends on. A title that was fitted for the same is left alone. */
  key: string;
  height: number;
  glows: boolean;
  ticked: boolean;
}

let fittedFor = new WeakMap<HTMLElement, string>();
let frame = 0;
/** The system's text size, as a part of the usual one. Titles follow it as far as their squares let them. */
let textScale = 1;
let smallest = CARD_TEXT_FLOOR_PX;

export const forgetTitleFits = () => {
  fittedFor = new WeakMap();
};

const readTextSize = () => {
  const text = Number.parseFloat(getComputedStyle(document.documentElement).fontSize);
  textScale = Math.max(1, text / USUAL_TEXT_PX);
  smallest = CARD_TEXT_FLOOR_PX * Math.min(1, innerWidth / NARROWEST_PX);
};

const needingFit = (): Fit[] =>
  drawnCards
    .flatMap(({ squares }) => squares)
    .flatMap((square) => {
      const title = square.querySelector<HTMLElement>('.title');
      const { clientWidth: width, clientHeight: height } = square;
      if (!title || width === 0 || height === 0) return [];
      const glows = square.classList.contains('next-required');
      const ticked = square.matches('.winning[data-marked="1"]');
      const key = [width, height, innerWidth, glows, ticked, textScale].join('|');
      return fittedFor.get(title) === key ? [] : [{ title, key, height, glows, ticked }];
    });

/** Whole pixels first, then halves: the largest size between a fitting and an unfitting one. */
const largestFitting = (fits: (size: number) => boolean, top: number): number | null => {
  if (fits(top)) return top;
  if (!fits(smallest)) return null;
  let [fitting, unfitting] = [smallest, top];
  while (unfitting - fitting > 0.5) {
    const middle = Math.round(fitting + unfitting) / 2;
    if (middle <= fitting || middle >= unfitting) break;
    if (fits(middle)) fitting = middle;
    else unfitting = middle;
  }
  return fitting;
};

const fitCardTitle = ({ title, key, height, glows, ticked }: Fit) => {
  const { style } = title;
  fittedFor.set(title, key);
  style.cssText = '';
  const inset = glows ? GLOW_INSET_PX : 0;
  const widthBut = (pixels: number) => (pixels ? `calc(100% - ${pixels}px)` : '');
  // With a pixel to spare, since a square can lose a part of one that its width in whole pixels does not tell.
  style.width = widthBut(2 * inset + 1);
  const base = Number.parseFloat(getComputedStyle(title).fontSize);
  const room = height - 2 - 2 * inset;

  const text = document.createRange();
  text.selectNodeContents(title);
  const fits = (size: number) => {
    style.fontSize = `${size}px`;
    title.classList.remove('beside-tick');
    if (ticked && title.offsetHeight > height - 2 * TICK_PX) title.classList.add('beside-tick');
    const box = title.getBoundingClientRect();
    // A square that pulses is drawn larger, with all that is in it.
    const padding = (2 * PADDING_PX * box.width) / title.offsetWidth;
    // A line can fill its place to the last hair. Only a word that is too long for any line is wider.
    return title.offsetHeight <= room && text.getBoundingClientRect().width <= box.width - padding + HAIR_PX;
  };

  style.overflowWrap = 'normal';
  const size = largestFitting(fits, look.fitMode === 'max' ? Math.max(base, CARD_TEXT_MAX_PX) : base * textScale);
  style.overflowWrap = '';
  style.width = widthBut(2 * inset);
  if (ticked) fits(size ?? smallest);
  style.fontSize = size === base ? '' : `${size ?? smallest}px`;
  if (size !== null) return;

  // Words break now, and only the height counts. What does not fit packed together shows from its start.
  const isCut = () => title.offsetHeight > room;
  if (isCut()) Object.assign(style, { lineHeight: '1', padding: '0' });
  if (isCut()) title.classList.remove('beside-tick');
  if (isCut()) Object.assign(style, { top: '0', transform: 'translateX(-50%)' });
};

const fitCardText = () => {
  // All squares are read before any title is written.
  readTextSize();
  const waiting = needingFit();
  if ((look.fitMode === 'shrink' && textScale === 1) || waiting.length <= TITLES_A_FRAME) {
    for (const fit of waiting) fitCardTitle(fit);
    return;
  }
  const cards = cardsOnScreen();
  const onScreen = waiting.filter(({ title }) => cards.some((card) => card.contains(title)));
  for (const fit of onScreen.length ? onScreen : waiting.slice(0, TITLES_A_FRAME)) fitCardTitle(fit);
  scheduleFitCardText();
};

/** However often it is asked for, it happens once, when the next frame has its layout. */
export const scheduleFitCardText = () => {
  cancelAnimationFrame(frame);
  frame = requestAnimationFrame(() => {
    fitSliderHeight();
    keepCallBingoInView();
    fitCardText();
  });
};

const cardFitObserver = typeof ResizeObserver === 'function' ? new ResizeObserver(scheduleFitCardText) : null;

export const observeCardGrids = () => {
  cardFitObserver?.disconnect();
  for (const grid of slides.querySelectorAll('.grid')) cardFitObserver?.observe(grid);
};

export const stopObservingCardGrids = () => cardFitObserver?.disconnect();
