/*
 * Builds the list item of one badge: a tinted disc with an icon, the name, and a smaller line
 * where one is given. The colour is settled first and then used for both the disc and the icon's
 * strokes. Icon shapes come from a table on the window that is read once, as the module loads, so
 * a script that sets it afterwards changes nothing here.
 */
import type { ShownBadge } from '../../lib/common/claims/answers.ts';
import { make } from '../shared/make.ts';

const SVG = 'http://www.w3.org/2000/svg';
const DEFAULT_ICON = 'Award';
const HEX = /^[0-9a-f]{6}$/i;

type Shape = [element: string, attributes: Record<string, string>];

declare global {
  interface Window {
    /** Of the badge icon script, which may not have come. */
    BADGE_ICON_PATHS?: Record<string, Shape[]>;
  }
}

/**
 * A map finds only the table's own names, where a plain object would also answer to inherited ones
 * such as "constructor".
 */
const icons = new Map(Object.entries(window.BADGE_ICON_PATHS ?? {}));

const shapesOf = (icon: string): Shape[] | null => {
  const shapes = icons.get(icon);
  return Array.isArray(shapes) ? shapes : null;
};

const draw = (element: string, attributes: Record<string, string>) => {
  // SVG elements need their namespace; made with createElement they would not be drawn.
  const drawn = document.createElementNS(SVG, element);
  for (const [name, value] of Object.entries(attributes)) drawn.setAttribute(name, value);
  return drawn;
};

const iconSvg = (icon: string, colour: string) => {
  const line = { stroke: colour, 'stroke-width': '2', 'stroke-linecap': 'round', 'stroke-linejoin': 'round' };
  const svg = draw('svg', { width: '20', height: '20', viewBox: '0 0 24 24', fill: 'none', ...line });
  // An unknown icon falls back to the default one, and without that to an empty drawing, so the
  // row still appears.
  for (const shape of shapesOf(icon) ?? shapesOf(DEFAULT_ICON) ?? []) svg.append(draw(...shape));
  svg.setAttribute('aria-hidden', 'true');
  return svg;
};

/** A badge with the line under its name, if there is any. */
export const badgeRow = ({ name, icon, colour }: ShownBadge, line: string | null) => {
  // Exactly six digits, because two more are added for the disc: 84cc16 gives #84cc1622, whose
  // alpha of 0x22 is 34 of 255, about 13%.
  const solid = `#${HEX.test(colour) ? colour : '84cc16'}`;
  const disc = make('span', { className: 'disc' });
  disc.style.background = `${solid}22`;
  disc.append(iconSvg(icon, solid));
  const words = make('span', {}, make('strong', {}, name));
  if (line) words.append(make('span', { className: 'small' }, line));
  return make('li', {}, disc, words);
};
