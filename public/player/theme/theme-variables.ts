/**
 * The host's card theme as style properties. Whatever the host has checked is checked again: a value that is not exactly what
 * it should be is left out, and the page's own look shows in its place.
 */
import { noticeLook } from '../../../lib/common/themes/notice-look.ts';
import { between, colour, font, opacity, themeParts } from '../../../lib/common/themes/theme-values.ts';
import { over, readable, readableOn, rgba } from '../../../lib/vendor/card-theme/colours.ts';
import { PHONE_RANGES } from '../../../lib/vendor/card-theme/ranges.ts';

export interface ThemeLayout {
  /** 0 when the theme sets no heading size. */
  headerPx: number;
  /**
   * True when the theme names a font that `font` accepts. The name itself travels in
   * `header-font`.
   */
  headerFont: boolean;
  /**
   * 1 when the theme gives no usable width; 0 is a width of its own.
   */
  gridPx: number;
}

export interface PhoneTheme {
  /**
   * Keyed by the full property name. A name that is absent tells `applyTheme` to remove that
   * property.
   */
  vars: Map<string, string>;
  /** Versions of the pictures; empty for none. */
  image: string;
  cardImage: string;
  logo: string;
  /**
   * Anything other than exactly 'max' becomes 'shrink'.
   */
  fitMode: 'shrink' | 'max';
  layout: ThemeLayout;
}

/** Every property that a theme sets or, when it says nothing, takes away. */
export const THEME_VARIABLES = [
  ...['page-bg', 'page-fg', 'page-image-opacity', 'page-image-fit'],
  ...['card-bg', 'card-fg', 'card-border', 'card-image-opacity', 'card-image-fit'],
  ...['btn-bg', 'btn-fg', 'btn-hover'],
  ...['cell-bg', 'cell-fg', 'cell-hover'],
  ...['marked-bg', 'marked-under', 'marked-fg', 'marked-border', 'marked-radius', 'marked-inset'],
  ...['win-bg', 'win-layer', 'win-fg', 'win-glow', 'win-glow-out'],
  ...['title-size-g3', 'title-size-g4', 'title-size-g5', 'title-weight', 'title-transform'],
  ...['header-fg', 'header-font', 'header-size', 'header-weight', 'grid-width'],
  ...['next', 'next-strong', 'next-glow', 'next-glow-strong'],
  ...['title-font', 'title-fg', 'grid', 'free-bg', 'free-fg'],
  ...['double-bg', 'double-layer', 'double-fg'],
  ...['box-bg', 'box-head', 'box-fg', 'box-muted', 'box-border', 'box-inset'],
].map((name) => `--tb-${name}`);

/** A picture's version as the relay names it. Nothing else goes into an address. */
const PICTURE_VERSION = /^[A-Za-z0-9_-]{8,64}$/;
const WHITE = '#ffffff';
/**
 * Taken as the backdrop of a see-through card when the theme sets no page colour.
 */
const PLAIN_PAGE = '#f4f4f4';

const version = (value: unknown) => (typeof value === 'string' && PICTURE_VERSION.test(value) ? value : '');

/**
 * Null when the base is no valid colour. An opacity that is missing or invalid counts as 1.
 */
const withOpacity = (base: unknown, share: unknown): string | null => {
  const solid = colour(base);
  return solid && rgba(solid, opacity(share) ?? 1);
};

/**
 * A gradient from a colour to itself is a flat layer, and unlike a plain colour it can lie as an
 * image over a background colour.
 */
const wash = (tint: string) => `linear-gradient(${tint}, ${tint})`;

/** One decimal place at most. */
const short = (value: number) => `${Number(value.toFixed(1))}`;

/** A title size is meant for a 4x4 card on a phone 360 pixels wide, and grows and shrinks with the card. */
const titleSize = (size: number, grid: number) => {
  // With size 20 on a grid of 5 this is 16 pixels, giving clamp(12.8px, 4.4cqi, 25.6px). One cqi
  // is a hundredth of the container's width, hence the division by 360.
  const px = (size * 4) / grid;
  return `clamp(${short(px * 0.8)}px, ${short((px / 360) * 100)}cqi, ${short(px * 1.6)}px)`;
};

/**
 * Takes anything at all: a theme of null gives an empty map, no pictures and the default layout,
 * which is what `look` starts from. The order matters in places, as the card's text needs the page
 * colour and marks, wins and doubles need the square's colour.
 */
export const themeVariables = (theme: unknown): PhoneTheme => {
  const part = themeParts(theme);
  const [page, card, button, cell] = [part('page'), part('card'), part('button'), part('cell')];
  const [marked, win, doubles] = [part('marked'), part('win'), part('doubles')];
  const [title, header, grid, free] = [part('title'), part('header'), part('grid'), part('free')];

  const vars = new Map<string, string>();
  const set = (name: string, value: string | null) => {
    // Null and empty text are skipped, but '0' is not empty, so an opacity of 0 gets through.
    if (value) vars.set(`--tb-${name}`, value);
  };

  const pageBg = colour(page.bg);
  // Mixed with white into one opaque colour, so that the text colour can be chosen against what is
  // really seen.
  const pageSolid = pageBg && over(pageBg, opacity(page.bgOpacity) ?? 1, WHITE);
  set('page-bg', pageSolid);
  set('page-fg', pageSolid && readable(pageSolid));

  const picture = (name: string, from: Record<string, unknown>) => {
    const image = version(from.image);
    // Opacity and fit say nothing without a picture, so they are left out with it.
    if (!image) return image;
    set(`${name}-image-opacity`, opacity(from.imageOpacity)?.toString() ?? null);
    if (from.imageFit === 'contain' || from.imageFit === 'cover') set(`${name}-image-fit`, from.imageFit);
    return image;
  };
  const image = picture('page', page);
  const cardImage = picture('card', card);

  const cardBg = colour(card.bg);
  if (cardBg) {
    const cardOpacity = opacity(card.bgOpacity) ?? 1;
    set('card-bg', rgba(cardBg, cardOpacity));
    // A panel that cannot be seen has no border either.
    if (cardOpacity === 0) set('card-border', 'transparent');
    // Readability is judged on the mix of card and page, not on the card's colour alone.
    set('card-fg', readable(over(cardBg, cardOpacity, pageSolid ?? PLAIN_PAGE)));
  }

  const buttonBg = colour(button.bg);
  set('btn-bg', buttonBg);
  set('btn-hover', buttonBg);
  // The theme's own text colour wins. With neither that nor a background, the property stays
  // unset.
  set('btn-fg', colour(button.fg) ?? (buttonBg && readable(buttonBg)));

  const cellBg = withOpacity(cell.bg, cell.bgOpacity);
  const cellFg = colour(cell.fg);
  set('cell-fg', cellFg);
  set('cell-bg', cellBg);
  set('cell-hover', cellBg);

  const markedBg = withOpacity(marked.bg, marked.bgOpacity);
  set('marked-fg', colour(marked.fg));
  if (markedBg) {
    set('marked-bg', markedBg);
    // Goes with a marked colour that may be see-through: the square's own colour, or none if the
    // theme gives none.
    set('marked-under', cellBg ?? 'transparent');
    const radius = between(marked.radius, ...PHONE_RANGES.markRadius);
    if (radius) {
      set('marked-radius', `${radius}%`);
      // The inset grows with the rounding: a radius of 50 gives 8%. A radius of 0 sets neither
      // property.
      set('marked-inset', `${short(radius * 0.16)}%`);
    }
    const borderColour = colour(marked.borderColor);
    // Drawn inside the shape, so that no square changes its size.
    if (marked.border === true && borderColour) set('marked-border', `inset 0 0 0 1px ${borderColour}`);
  }

  /** A see-through colour lies over the square as a layer of its own. */
  const overCell = (name: string, from: Record<string, unknown>) => {
    const solid = colour(from.bg);
    const share = opacity(from.bgOpacity);
    // Gold at 0.5 on a #111111 square keeps #111111 as the background and gets a gold wash as the
    // layer. At full opacity, or with none given, the colour is the background itself and there is
    // no layer.
    if (solid && share !== null && share < 1) {
      set(`${name}-bg`, cellBg ?? 'transparent');
      set(`${name}-layer`, wash(rgba(solid, share)));
    } else set(`${name}-bg`, solid);
    // Returned without its opacity, because the callers derive glows and text colours from the
    // pure colour.
    return solid;
  };

  const winBg = overCell('win', win);
  set('win-fg', colour(win.fg));
  set('win-glow', winBg && rgba(winBg, 0.7));
  set('win-glow-out', winBg && rgba(winBg, 0));

  const next = colour(part('next').color);
  set('next', next);
  set('next-strong', next);
  set('next-glow', next && rgba(next, 0.9));
  set('next-glow-strong', next && rgba(next, 1));

  const titleFg = colour(title.color);
  const doublesBg = overCell('double', doubles);
  // From half opacity up, the tint decides which text is readable. Below that the square shows
  // through, so the title's colour is used, then the square's text colour.
  const doublesHide = (opacity(doubles.bgOpacity) ?? 1) >= 0.5;
  set('double-fg', colour(doubles.fg) ?? (doublesBg && (doublesHide ? readable(doublesBg) : (titleFg ?? cellFg))));

  const box = noticeLook(theme);
  // Without a look for notices all six box properties stay unset, and the page's own boxes return.
  if (box) {
    set('box-bg', box.bg);
    set('box-head', box.head);
    set('box-fg', box.fg);
    set('box-muted', rgba(readableOn(box.bg, box.fg, 4.5), 0.75));
    set('box-inset', 'transparent');
    set('box-border', box.border && `1px solid ${box.border}`);
  }

  set('title-fg', titleFg);
  set('title-font', font(title.family));
  if (title.bold === true) set('title-weight', 'bold');
  if (title.upper === true) set('title-transform', 'uppercase');
  const size = between(title.size, ...PHONE_RANGES.title);
  // One size from the theme serves all three grids, with larger titles where there are fewer
  // squares.
  if (size) for (const squares of [3, 4, 5]) set(`title-size-g${squares}`, titleSize(size, squares));

  const headerFont = font(header.family);
  const headerPx = between(header.size, ...PHONE_RANGES.header);
  set('header-fg', colour(header.color));
  set('header-font', headerFont);
  set('header-size', headerPx === null ? null : `${headerPx}px`);
  // False is written out as 'normal' here, whereas a title that is not bold simply sets nothing.
  if (typeof header.bold === 'boolean') set('header-weight', header.bold ? 'bold' : 'normal');

  const gridPx = between(grid.width, ...PHONE_RANGES.gridLine);
  set('grid', colour(grid.color));
  // Compared with null because 0 is a valid width and has to be written as '0px'.
  set('grid-width', gridPx === null ? null : `${gridPx}px`);
  set('free-bg', colour(free.bg));
  set('free-fg', colour(free.fg));

  return {
    vars,
    image,
    cardImage,
    logo: version(part('logo').image),
    fitMode: part('fit').mode === 'max' ? 'max' : 'shrink',
    layout: { headerPx: headerPx ?? 0, headerFont: headerFont !== null, gridPx: gridPx ?? 1 },
  };
};
