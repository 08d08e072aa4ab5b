import { randomBytes } from 'node:crypto';
import { normaliseTheme, type PrintHalf, printFamilies, rgba } from '../card-theme/index.ts';
import {
  cardRenderer,
  type Deck,
  defaultIsFreeCell,
  type ImageKey,
  image,
  type PageCard,
  type PageCell,
  type PageContent,
} from './card.ts';
import { pageLanguage } from './fonts.ts';
import { FIRST_CARD_Y, measure, paperFor } from './geometry.ts';
import { layOutPage } from './page-script.ts';
import { LINE_HEIGHT, type PageFonts, pageStyle } from './style.ts';
import { escapeHtml, scriptJson, textHtml } from './text.ts';

const IMAGE_KEYS: readonly ImageKey[] = ['logo', 'image2', 'freeSpace', 'cardBg'];

/** Kept free above and below a square's text that is made as large as it fits, in points. */
const MAX_FIT_PADDING = 3;
/** Between the grid's lines and the letters of a full square. */
const CLEAR_OF_LINES = 1;

export type PageImages = Partial<Record<ImageKey, string>>;

export interface CardPage {
  /** Two to a sheet, in print order. */
  cards?: readonly PageCard[];
  theme?: unknown;
  paper?: string;
  content?: PageContent;
  /** Data URLs: the page carries everything it shows. */
  assets?: { fonts?: PageFonts; images?: PageImages };
  /** The computer's language; it decides which form of Han characters prints. */
  locale?: string;
  /** Printed after the cards. */
  songList?: readonly { artist?: string | null; title?: string | null }[];
  isFreeCell?: (cell: PageCell | null | undefined) => boolean;
  nonce?: string;
  /** The page tells its parent frame how its text fits, and may be given its fonts and pictures by that frame. */
  preview?: boolean;
}

const acceptedImages = (images: PageImages = {}): PageImages =>
  Object.fromEntries(
    IMAGE_KEYS.map((key) => [key, images[key]]).filter(
      ([, url]) => typeof url === 'string' && url.startsWith('data:image/'),
    ),
  );

const acceptedNonce = (nonce: unknown): string =>
  typeof nonce === 'string' && /^[A-Za-z0-9+/=_-]{8,}$/.test(nonce) ? nonce : randomBytes(16).toString('base64');

/** What lies behind one card: its half of the sheet, with the theme's picture under the theme's colour. */
const backgroundHtml = ({ card }: PrintHalf, images: ReadonlySet<ImageKey>, top: string): string => {
  const picture =
    card.image && images.has('cardBg') && card.imageOpacity > 0
      ? image('cardBg', `object-fit:${card.imageFit};opacity:${measure(card.imageOpacity)}`)
      : '';
  const colour = card.bgOpacity > 0 ? `<div style="background:${rgba(card.bg, card.bgOpacity)}"></div>` : '';
  return picture || colour ? `<div class="back" style="top:${top}">${picture}${colour}</div>` : '';
};

const sheetRenderer = (deck: Deck) => {
  const { paper } = deck;
  const renderCard = cardRenderer(deck);
  const fold = paper.height / 2;
  const view = `viewBox="0 0 ${paper.width} ${paper.height}"`;
  const foldLine = `<path d="M0 ${measure(fold)}H${paper.width}" stroke-dasharray="5 10"/>`;
  const behindTop = backgroundHtml(deck.print, deck.images, '0');
  const behindBottom = backgroundHtml(deck.print, deck.images, '50%');

  return (pair: readonly PageCard[]): string => {
    const cards = pair.map((card, half) => renderCard(card, FIRST_CARD_Y + half * fold));
    const layer = (name: 'fills' | 'content' | 'lines') => cards.map((card) => card[name]).join('');
    // Lines go on top of everything: pictures are placed on whole pixels and would cover the ones they end on.
    return [
      `<section class="page">${behindTop}${pair.length > 1 ? behindBottom : ''}`,
      `<svg ${view}>${layer('fills')}</svg>`,
      `<div class="fine">${layer('content')}</div>`,
      `<svg class="lines" ${view}>${foldLine}${layer('lines')}</svg></section>`,
    ].join('');
  };
};

/** The head and foot rows repeat on every sheet the list spans and make its margins, as the sheets have none. */
const songListHtml = (songs: CardPage['songList'], playlistName: string): string => {
  if (!songs?.length) return '';
  const rows = songs.map(
    ({ artist, title }) => `<tr><td dir="auto">${textHtml([artist, title].filter(Boolean).join(' - '))}</td></tr>`,
  );
  return `<section class="songs"><table><thead><tr><td></td></tr></thead><tfoot><tr><td></td></tr></tfoot>
<tbody><tr><th dir="auto">${textHtml(`${playlistName} Songs`)}</th></tr>${rows.join('')}</tbody></table></section>`;
};

/**
 * A deck as one self-contained page that prints to PDF point for point: two cards to a sheet with a fold line between them.
 * Its rule on content lets nothing run or load but its own script and data. The text comes sheet by sheet, so that whoever
 * writes a long one away can do other things in between.
 */
export function* cardPageParts({
  cards = [],
  theme,
  paper: paperName,
  content = {},
  assets = {},
  locale,
  songList,
  isFreeCell = defaultIsFreeCell,
  nonce: givenNonce,
  preview = false,
}: CardPage): Generator<string, void> {
  const normalised = normaliseTheme(theme).theme;
  const { print } = normalised;
  const paper = paperFor(paperName);
  const nonce = acceptedNonce(givenNonce);
  const images = acceptedImages(assets.images);
  const playlistName = content.playlistName ?? '';
  const ownData = preview ? 'data: blob:' : 'data:';
  yield `<!DOCTYPE html>
<html lang="${pageLanguage(locale)}"><head><meta charset="UTF-8">
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; img-src ${ownData}; font-src ${ownData}; style-src 'unsafe-inline'; script-src 'nonce-${nonce}'">
<title>${escapeHtml(playlistName)}</title>
<style>${pageStyle(print, paper, assets.fonts ?? {}, preview)}</style></head>
<body>`;

  const present = new Set(Object.keys(images) as ImageKey[]);
  const renderSheet = sheetRenderer({ print, paper, content, images: present, isFreeCell });
  for (let i = 0; i < cards.length; i += 2) yield renderSheet(cards.slice(i, i + 2));

  const fit = {
    ...print.fit,
    lineHeight: LINE_HEIGHT,
    pad: MAX_FIT_PADDING,
    clear: CLEAR_OF_LINES + print.grid.widthPt / 2,
  };
  yield `${songListHtml(songList, playlistName)}
<script nonce="${nonce}">
const IMAGES=${scriptJson(images)};
const FIT=${scriptJson(fit)};
const FAMILIES=${scriptJson(printFamilies(normalised))};
const PREVIEW=${preview};
globalThis.__cardsReady=(${layOutPage})(IMAGES,FIT,FAMILIES,PREVIEW);
</script></body></html>`;
}

export const renderCardsHtml = (page: CardPage): string => [...cardPageParts(page)].join('\n');
