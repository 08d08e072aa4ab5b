import { cssColor, over, textOf } from './colours.ts';
import { type DigitalHalf, normaliseDigital } from './digital-half.ts';
import { isRecord, readField, text } from './fields.ts';
import { deepFreeze } from './freeze.ts';
import { type PrintHalf, readPrintHalf } from './print-half.ts';

export const THEME_FORMAT = 'tavelo-card-theme';
export const THEME_VERSION = 1;
export const CLASSIC_ID = 'tavelo-classic';
const THEME_ID = /^[A-Za-z0-9-]{1,64}$/;
export const MAX_NAME = 60;

/** How a bingo card looks: on paper, and on a player's phone where the theme has a phone half. */
export interface CardTheme {
  format: typeof THEME_FORMAT;
  version: typeof THEME_VERSION;
  id: string;
  name: string;
  print: PrintHalf;
  digital: DigitalHalf | null;
}

/** A theme's pictures are stored beside it by these names; a picture field holds its slot's name or null. */
export const PRINT_IMAGE_SLOTS = ['cardBg', 'freeSpace', 'logo'] as const;
export const DIGITAL_IMAGE_SLOTS = ['pageBg', 'panelBg', 'phoneLogo'] as const;
export const IMAGE_SLOTS = [...PRINT_IMAGE_SLOTS, ...DIGITAL_IMAGE_SLOTS] as const;

export type PrintImageSlot = (typeof PRINT_IMAGE_SLOTS)[number];
export type ImageSlot = (typeof IMAGE_SLOTS)[number];

/** The built-in theme: the standard card on paper, no theme at all on phones. It is never stored and never changes. */
export const TAVELO_CLASSIC: Readonly<CardTheme> = deepFreeze({
  format: THEME_FORMAT,
  version: THEME_VERSION,
  id: CLASSIC_ID,
  name: 'Tavelo Classic',
  print: readPrintHalf({}, []),
  digital: null,
});

export const classicCopy = (): CardTheme => normaliseTheme(TAVELO_CLASSIC).theme;

const nameField = text(MAX_NAME, '', 'theme name');

/**
 * Rebuilds a theme from outside out of the known fields alone, since every value ends up inside a style sheet or a page.
 * What a field refuses becomes the standard value and is named in `problems`, in the host's words. Never fails.
 */
export const normaliseTheme = (input: unknown): { theme: CardTheme; problems: string[] } => {
  const given = isRecord(input) ? input : {};
  const problems: string[] = [];
  const id = textOf(given.id);
  const theme: CardTheme = {
    format: THEME_FORMAT,
    version: THEME_VERSION,
    id: THEME_ID.test(id) ? id : '',
    name: readField(nameField, given.name, problems) || 'Untitled theme',
    print: readPrintHalf(given.print, problems),
    digital: normaliseDigital(given.digital, problems),
  };
  return { theme, problems };
};

const pictureFields = ({ print, digital }: CardTheme): { image: ImageSlot | null }[] => [
  print.logo,
  print.card,
  print.free,
  ...(digital ? [digital.page, digital.card, digital.logo] : []),
];

/** The picture slots a theme points at. */
export const usedImageSlots = (theme: CardTheme): ImageSlot[] =>
  pictureFields(theme).flatMap(({ image }) => (image ? [image] : []));

/** Points the given theme at nothing wherever its picture is not among `present`. */
export const clearMissingImages = (theme: CardTheme, present: readonly string[]): CardTheme => {
  for (const field of pictureFields(theme)) {
    if (field.image && !present.includes(field.image)) field.image = null;
  }
  return theme;
};

/** The solid colours that text and lines on paper stand on, pictures aside. */
export const printSurfaces = ({ print }: CardTheme) => {
  const card = over(print.card.bg, print.card.bgOpacity, '#ffffff');
  const cell = over(print.cell.bg, print.cell.bgOpacity, card);
  return { card, cell, free: over(print.free.fill, print.free.fillOpacity, cell) };
};

/** The colours of the small picture beside a theme's name. */
export const themeSwatch = (theme: CardTheme) => {
  const { card, cell } = printSurfaces(theme);
  const { grid, title, artist } = theme.print;
  return { card, cell, grid: grid.widthPt > 0 ? cssColor(grid.color) : cell, title: title.color, artist: artist.color };
};

/** The fonts a theme names for paper, each once. */
export const printFamilies = ({ print }: Pick<CardTheme, 'print'>): string[] => [
  ...new Set([print.header, print.sub, print.artist, print.title].map(({ family }) => family).filter(Boolean)),
];
