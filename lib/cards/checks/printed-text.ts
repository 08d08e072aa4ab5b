import { type CardCell, type CardGrid, isFreeCell } from '../../common/cards/grid.ts';
import type { CardSettings } from '../../common/cards/settings.ts';
import { squareParts } from '../../vendor/card-theme/index.ts';

/** A piece of text that a deck prints. */
export interface PrintedItem {
  /** What the host knows it by; the artist and the title of one song share theirs. */
  label: string;
  text: string;
  font: string;
}

/** Characters that will not print, each once, by the label of their text. */
export interface TextProblem {
  label: string;
  chars: string[];
}

/** Characters for which nothing is drawn: they are never missing. */
const INVISIBLE = /[\s\p{Cc}\p{Cf}\p{Variation_Selector}]/u;

export const songLabel = ({ artist, title }: CardCell) => [artist, title].filter(Boolean).join(' – ');

/**
 * Every text of a deck, each song once however many cards carry it. `upper` tells which lines a theme prints in capitals,
 * since the capitals are what must be there.
 */
export const printedCardText = (
  grids: readonly CardGrid[],
  settings: CardSettings,
  playlistName: string,
  upper: { artist?: boolean; title?: boolean } = {},
): PrintedItem[] => {
  const titleFont = settings.title_font || 'Helvetica';
  const artistFont = settings.artist_font || 'Helvetica';
  const items = [{ label: 'Playlist name', text: playlistName, font: settings.header_font || 'Helvetica-Bold' }];
  if (settings.header_text) items.push({ label: 'Header text', text: settings.header_text, font: artistFont });

  const fonts = { artist: artistFont, title: titleFont };
  const seen = new Set<string>();
  for (const cell of grids.flat(2)) {
    if (!cell || isFreeCell(cell) || seen.has(cell.id)) continue;
    seen.add(cell.id);
    const label = songLabel(cell);
    for (const part of squareParts(cell, settings.display_option)) {
      const text = cell[part] ?? '';
      items.push({ label, text: upper[part] ? text.toUpperCase() : text, font: fonts[part] });
    }
  }
  return items;
};

/** Gathers the visible characters of each text that `isMissing` names, one entry a label. */
export const textProblems = (
  items: readonly PrintedItem[],
  isMissing: (character: string, item: PrintedItem) => boolean,
): TextProblem[] => {
  const problems = new Map<string, Set<string>>();
  for (const item of items) {
    for (const character of new Set(item.text ?? '')) {
      if (INVISIBLE.test(character) || !isMissing(character, item)) continue;
      const chars = problems.get(item.label) ?? new Set();
      problems.set(item.label, chars.add(character));
    }
  }
  return Array.from(problems, ([label, chars]) => ({ label, chars: [...chars] }));
};

/** Leaves only the characters that `stays` keeps; entries left empty go. */
export const keepProblemChars = (problems: readonly TextProblem[], stays: (character: string) => boolean) =>
  problems.map(({ label, chars }) => ({ label, chars: chars.filter(stays) })).filter(({ chars }) => chars.length > 0);

/**
 * The labels of texts whose Hebrew words the direct drawing would set in the wrong order. Arabic needs no test: the card
 * font lacks its letters, which is told as such.
 */
export const wordOrderProblems = (items: readonly PrintedItem[]): string[] => [
  ...new Set(
    items
      .filter(({ text }) => /\p{Script=Hebrew}[\s\p{P}]+\p{Script=Hebrew}/u.test(text ?? ''))
      .map(({ label }) => label),
  ),
];
