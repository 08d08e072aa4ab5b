/*
 * Draws bingo cards as strings: SVG shapes for the grounds and lines, HTML for texts and pictures.
 * `cardRenderer` takes a deck and returns a function that draws one card at a given height.
 * Frames, heads and songs are kept after their first use and joined with what differs from card to
 * card. A deck therefore has to stay unchanged while its renderer is in use. The font sizes
 * written here are only a start, from which `layOutPage` fits the texts.
 */
import { type PrintHalf, squareParts } from '../card-theme/index.ts';
import { languageOf } from './fonts.ts';
import {
  CELL_PADDING,
  CIRCLE_RADIUS,
  cellHeightFor,
  FREE_PADDING,
  fontScaleFor,
  GRID_MARGIN,
  GRID_TOP_MARGIN,
  HEAD_WIDTH,
  HEADER_HEIGHT,
  IMAGE_WIDTH,
  MIN_FONT_PT,
  measure,
  PAGE_MARGIN,
  type Paper,
  starPoints,
} from './geometry.ts';
import { escapeHtml, textHtml } from './text.ts';

export interface PageCell {
  id?: unknown;
  title?: unknown;
  artist?: unknown;
}

export interface PageCard {
  cardNumber?: number;
  /** The rows of squares, or their JSON text. */
  grid: unknown;
}

export interface PageContent {
  playlistName?: string;
  headerText?: string;
  displayOption?: string;
}

/**
 * Written into `data-img`, by which `layOutPage` finds the picture's source.
 */
export type ImageKey = 'logo' | 'image2' | 'freeSpace' | 'cardBg';

/** What every card of a deck has in common. */
export interface Deck {
  print: PrintHalf;
  paper: Paper;
  content: PageContent;
  /** The pictures there are; the page script puts them in. */
  images: ReadonlySet<ImageKey>;
  /**
   * Also asked about squares that a short row lacks, so it has to accept undefined.
   */
  isFreeCell: (cell: PageCell | null | undefined) => boolean;
}

/** One card's marks for the sheet's layers, from bottom to top. */
interface CardLayers {
  fills: string;
  content: string;
  lines: string;
}

/** The sample cards' free square has no id; a song called "FREE" has one. */
export const defaultIsFreeCell = (cell: PageCell | null | undefined): boolean =>
  cell?.id === '__free__' || (cell != null && cell.id == null && cell.title === 'FREE');

/**
 * The part serves as the line's CSS class and as the key of its size in the theme.
 */
type Line = readonly [part: 'artist' | 'title', text: unknown];

/** The lines a song's square prints. */
export const cellLines = (cell: PageCell | null | undefined, displayOption?: string): Line[] =>
  squareParts(cell, displayOption).map((part) => [part, cell?.[part]]);

/** Keeps a damaged record, such as one that claims thousands of rows, from being drawn. */
const readGrid = ({ cardNumber, grid }: PageCard): (PageCell | undefined)[][] => {
  const rows = typeof grid === 'string' ? JSON.parse(grid) : grid;
  // The length of a row is not checked: missing squares come out as undefined, and surplus ones
  // are not drawn.
  if (Array.isArray(rows) && rows.length >= 3 && rows.length <= 6 && rows.every(Array.isArray)) return rows;
  const name = cardNumber === undefined ? 'Card' : `Card ${cardNumber}`;
  throw new Error(`${name} is damaged and cannot be printed. Generate the cards again.`);
};

/**
 * `layOutPage` reads width, height and top back as plain numbers and takes them for points, so the
 * unit has to stay `pt`.
 */
const place = (left: number, top: number, width: number, height?: number) =>
  `left:${measure(left)}pt;top:${measure(top)}pt;width:${measure(width)}pt${height === undefined ? '' : `;height:${measure(height)}pt`}`;

/**
 * The size has to stand on the line itself, since `layOutPage` reads its starting size from there.
 */
const lineHtml = (part: string, text: unknown, size: number) =>
  `<div class="${part}" dir="auto" style="font-size:${measure(size)}pt">${textHtml(text)}</div>`;

export const image = (key: ImageKey, style: string) => `<img data-img="${key}" alt="" style="${style}">`;

/**
 * Remembers what `make` returned for a key. Keys are compared as in a Map, so they should be
 * numbers or strings: two equal arrays would count as different.
 */
const keep = <Key, Value>(make: (key: Key) => Value) => {
  const kept = new Map<Key, Value>();
  return (key: Key): Value => {
    const found = kept.get(key) ?? make(key);
    kept.set(key, found);
    return found;
  };
};

/** Everything at a fixed place for cards of one grid size that begin at one height: made once, used by every such card. */
const frameOf = ({ print, paper }: Deck, size: number, top: number) => {
  // On A4 a 5 x 5 grid has squares 113.056 points wide, (595.28 - 30) / 5, and 62 high.
  const width = (paper.width - 2 * GRID_MARGIN) / size;
  const height = cellHeightFor(size, paper);
  const gridTop = top + HEADER_HEIGHT + GRID_TOP_MARGIN;
  // Counts row by row. On that A4 grid, with the card's top at 15, square 7 is in column 2 of row
  // 1: its left is 15 + 2 x 113.056 = 241.112 and its top 85 + 62 = 147.
  const squares = Array.from({ length: size * size }, (_, i) => {
    const left = GRID_MARGIN + (i % size) * width;
    const y = gridTop + Math.floor(i / size) * height;
    return {
      path: `M${measure(left)} ${measure(y)}h${measure(width)}v${measure(height)}h-${measure(width)}z`,
      text: place(left + CELL_PADDING, y, width - 2 * CELL_PADDING, height),
      picture: place(left + FREE_PADDING, y + FREE_PADDING, width - 2 * FREE_PADDING, height - 2 * FREE_PADDING),
      centre: [left + width / 2, y + height / 2] as const,
    };
  });
  // One path for the whole grid, filled in the bottom layer and stroked in the top one, so that
  // both meet exactly.
  const grid = squares.map(({ path }) => path).join('');
  const { cell, number } = print;
  const ring = `<circle cx="${measure(paper.width / 2)}" cy="${measure(top + HEADER_HEIGHT / 2)}" r="${CIRCLE_RADIUS}" stroke="${number.ring}" stroke-width="1"/>`;
  // A grid without width loses its lines but keeps the ring around the number.
  return {
    squares,
    starRadius: Math.round(0.3 * Math.min(width, height)),
    fills: cell.bgOpacity > 0 ? `<path d="${grid}" fill="${cell.bg}" fill-opacity="${measure(cell.bgOpacity)}"/>` : '',
    lines:
      print.grid.widthPt > 0
        ? `${ring}<path d="${grid}" stroke="${print.grid.color}" stroke-width="${measure(print.grid.widthPt)}"/>`
        : ring,
  };
};

type Square = ReturnType<typeof frameOf>['squares'][number];

/** A picture higher than it is wide would cover the songs of the first column. */
const ABOVE_GRID = `max-height:${IMAGE_WIDTH}pt;object-fit:contain;object-position:0 0`;

/** The logo, the second picture, and the box of the playlist's name: the same on every card at this height. */
const headHtml = ({ print, paper, content, images }: Deck, top: number): string => {
  const pictureTop = top + 10;
  // Without a logo the second picture moves into its place, from 85 to 15 points.
  const secondLeft = images.has('logo') ? PAGE_MARGIN + IMAGE_WIDTH + 10 : PAGE_MARGIN;
  // The box begins 10 points below the card's top and is 58 high, so it ends 2 points above the
  // grid.
  const box = place(paper.width - PAGE_MARGIN - HEAD_WIDTH, pictureTop, HEAD_WIDTH, HEADER_HEIGHT - 2);
  const picture = (key: ImageKey, left: number) =>
    images.has(key) ? image(key, `${place(left, pictureTop, IMAGE_WIDTH)};${ABOVE_GRID}`) : '';
  // The name's line stands even when there is no name: `layOutPage` takes the first line for the
  // name and shrinks it before the second.
  return [
    picture('logo', PAGE_MARGIN),
    picture('image2', secondLeft),
    `<div class="head" style="${box}">`,
    lineHtml('name', content.playlistName, print.header.sizePt),
    content.headerText ? lineHtml('sub', content.headerText, print.sub.sizePt) : '',
    '</div>',
  ].join('');
};

/** A function that draws the cards of one deck; what cards share is put into words once. */
export const cardRenderer = (deck: Deck) => {
  const { print, paper, content, images, isFreeCell } = deck;
  // `keep` takes a single key, so two are nested: first the height, then the grid's size.
  const frameAt = keep((top: number) => keep((size: number) => frameOf(deck, size, top)));
  const headAt = keep((top: number) => headHtml(deck, top));

  // A theme's 12 points become 8 on a 6 x 6 grid, 12 x 4 / 6; 9 would become 6 and is raised to
  // the minimum of 7.
  const startSize = (part: 'artist' | 'title', size: number) =>
    Math.max(MIN_FONT_PT, Math.round(print[part].sizePt * fontScaleFor(size)));

  const songs = keep((size: number) =>
    keep((song: string) => {
      // The order has to match the array made where `songHtml` is called. A missing artist or
      // title arrives as null.
      const [artist, title] = JSON.parse(song);
      const lines = cellLines({ artist, title }, content.displayOption);
      // Judged by the printed lines alone, so an artist that is not shown has no say in the font.
      // The language then holds for the whole square.
      const language = languageOf(lines.map(([, text]) => text).join(' '));
      return {
        language: language ? ` lang="${language}"` : '',
        html: lines.map(([part, text]) => lineHtml(part, text, startSize(part, size))).join(''),
      };
    }),
  );

  // A picture comes before all else and leaves out the ground too; otherwise the theme's star or
  // word stands on the ground. The star is a shape, so it goes into `fills` and leaves no HTML.
  const freeSquare = ({ path, picture, text, centre }: Square, size: number, starRadius: number) => {
    if (images.has('freeSpace')) return { fills: '', html: image('freeSpace', `${picture};object-fit:contain`) };
    const { fill, fillOpacity, fallback, color } = print.free;
    const ground = fillOpacity > 0 ? `<path d="${path}" fill="${fill}" fill-opacity="${measure(fillOpacity)}"/>` : '';
    if (fallback === 'star') {
      const corners = starPoints(...centre, starRadius).map((corner) => corner.map(measure).join(','));
      return { fills: `${ground}<polygon points="${corners.join(' ')}" fill="${color}"/>`, html: '' };
    }
    const word = lineHtml('free', print.free.text, Math.round(1.5 * startSize('title', size)));
    // `layOutPage` finds the word by the class `freetxt` and reports its overflow apart from the
    // songs'. An empty word leaves just the ground.
    return { fills: ground, html: print.free.text ? `<div class="freetxt ws" style="${text}">${word}</div>` : '' };
  };

  return (card: PageCard, top: number): CardLayers => {
    const rows = readGrid(card);
    const size = rows.length;
    const frame = frameAt(top)(size);
    const songHtml = songs(size);
    const { sizePt } = print.number;
    // Centres the number on the ring. `layOutPage` moves the top down by half of what it takes off
    // the size, which keeps it there.
    const numberTop = top + HEADER_HEIGHT / 2 - sizePt / 2;
    const numberBox = place(paper.width / 2 - CIRCLE_RADIUS, numberTop, 2 * CIRCLE_RADIUS);
    let fills = frame.fills;
    let html = `${headAt(top)}<div class="num" style="${numberBox};font-size:${measure(sizePt)}pt">${escapeHtml(card.cardNumber)}</div>`;
    // Goes by the squares of the frame, not by the cells, so nothing is drawn outside the grid.
    frame.squares.forEach((square, i) => {
      const cell = rows[Math.floor(i / size)]?.[i % size];
      if (isFreeCell(cell)) {
        const free = freeSquare(square, size, frame.starRadius);
        fills += free.fills;
        html += free.html;
        return;
      }
      // The song as text makes a key that is equal for equal songs, so a song found on many cards
      // is put into HTML once for a grid size.
      const song = songHtml(JSON.stringify([cell?.artist, cell?.title]));
      // `ws` has to be there from the start: for a repeated square that fits at its set size with
      // whole words, `layOutPage` changes nothing.
      html += `<div class="cell ws"${song.language} style="${square.text}">${song.html}</div>`;
    });
    return { fills, content: html, lines: frame.lines };
  };
};
