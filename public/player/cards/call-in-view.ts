/**
 * Call Bingo is on the screen without scrolling. A theme's larger heading or thicker lines can push it off: then as much of the
 * theme is taken back as it takes, and no more.
 */
import { callBingo, cardsView } from '../elements.ts';
import { look } from '../theme/look.ts';
import { drawnCards } from './drawn-cards.ts';
import { fitSliderHeight } from './slider.ts';

const TAKEN_BACK = ['header-wrap', 'header-row', 'header-fit', 'grid-fit', 'header-font-fit'].map(
  (name) => `--tb-${name}`,
);

const root = document.documentElement;

/** What the last measurement held for; its second entry is the window's height. */
let fitFor = '';
let applied = false;

const standardHeading = () => (matchMedia('(max-width: 600px) and (max-height: 600px)').matches ? 15 : 16);

const measurementKey = (standardPx: number): string => {
  const { headerPx, headerFont, gridPx } = look.layout;
  const addsHeight = headerPx > standardPx || headerFont || gridPx > 1;
  if (!addsHeight || cardsView.hidden) return '';
  const heading = cardsView.querySelector('.card-heading')?.textContent ?? '';
  const font = root.style.getPropertyValue('--tb-header-font');
  return [innerWidth, innerHeight, drawnCards.length, heading.length, headerPx, headerFont, gridPx, font].join('|');
};

const heightOf = (key: string) => Number(key.split('|')[1]);
const withoutHeight = (key: string) => key.replace(/\|[^|]*/, '');

const isBelow = () => {
  fitSliderHeight();
  return callBingo.getBoundingClientRect().bottom + scrollY > root.clientHeight;
};

const largestHeading = (standardPx: number, themePx: number) => {
  const belowAt = (size: number) => {
    root.style.setProperty('--tb-header-fit', `${size}px`);
    return isBelow();
  };
  if (belowAt(standardPx)) return;
  let [fits, tooLarge] = [standardPx, themePx];
  while (tooLarge - fits > 1) {
    const middle = Math.trunc((fits + tooLarge) / 2);
    if (belowAt(middle)) tooLarge = middle;
    else fits = middle;
  }
  root.style.setProperty('--tb-header-fit', `${fits}px`);
};

export const keepCallBingoInView = () => {
  const standardPx = standardHeading();
  const key = measurementKey(standardPx);
  if (key === fitFor) return;
  const heightOnly = key !== '' && fitFor !== '' && withoutHeight(key) === withoutHeight(fitFor);
  const grew = heightOnly && heightOf(key) > heightOf(fitFor);
  fitFor = key;

  if (heightOnly && !grew && !isBelow()) return;
  if (applied) {
    for (const name of TAKEN_BACK) root.style.removeProperty(name);
    applied = false;
    fitSliderHeight();
  }
  if (!key || !isBelow()) return;

  const { headerPx, headerFont, gridPx } = look.layout;
  applied = true;
  root.style.setProperty('--tb-header-wrap', 'nowrap');
  // In a row, the playlist's name is cut short and the card's number is not.
  root.style.setProperty('--tb-header-row', 'flex');
  if (headerPx > standardPx && isBelow()) largestHeading(standardPx, headerPx);
  if (gridPx > 1 && isBelow()) root.style.setProperty('--tb-grid-fit', '1px');
  if (headerFont && isBelow()) root.style.setProperty('--tb-header-font-fit', 'Arial, sans-serif');
  fitSliderHeight();
};
