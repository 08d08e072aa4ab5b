/*
 * Looks for colours and fonts in a phone half that would be hard to read and returns a sentence
 * for each. The input is cleaned first, then its half-transparent layers are mixed into the solid
 * colours a phone would show, and the checks compare those. Pictures play no part in the result.
 */
import { contrastRatio, type DigitalHalf, over } from '../vendor/card-theme/index.ts';
import { cleanDigital } from './digital-theme-format.ts';

/** The font families nearly every phone has. A phone without a theme's font shows a standard one. */
export const PHONE_FONTS = [
  'Arial',
  'Helvetica',
  'Georgia',
  'Times New Roman',
  'Courier New',
  'Verdana',
  'Trebuchet MS',
] as const;

/**
 * The two limits serve different questions: below 3 something is hard to make out, while below 1.3
 * two areas pass for the same colour.
 */
const hard = (a: string, b: string) => contrastRatio(a, b) < 3;
const alike = (a: string, b: string) => contrastRatio(a, b) < 1.3;

const sameFont = (a: string, b: string) => a.toLowerCase() === b.toLowerCase();
/**
 * An empty family names no font, so there is nothing to warn about.
 */
const unusual = (family: string) => family !== '' && !PHONE_FONTS.some((font) => sameFont(font, family));

/** The solid colours a phone shows, pictures aside. */
const surfacesOf = ({ page, card, cell, marked, win, doubles }: DigitalHalf) => {
  // Mixed from the bottom up: white, page, card panel, then the square. Another order would give
  // other colours wherever a layer is partly clear.
  const panel = over(card.bg, card.bgOpacity, over(page.bg, page.bgOpacity, '#ffffff'));
  const square = over(cell.bg, cell.bgOpacity, panel);
  // Marks, wins and doubles each lie directly on the square, not on one another. With opacity 0
  // they come out as the square's own colour, which the checks for equality rely on.
  return {
    panel,
    square,
    mark: over(marked.bg, marked.bgOpacity, square),
    won: over(win.bg, win.bgOpacity, square),
    doubled: over(doubles.bg, doubles.bgOpacity, square),
  };
};

/**
 * Sentences for the host about a phone half that would be hard to read. It never refuses one: a picture behind the squares
 * may change the answer.
 */
export const warnings = (input: unknown): string[] => {
  // Anything that is no phone half is judged as the default one.
  const digital = cleanDigital(input);
  const { title, header, marked, button, free, win, next, doubles } = digital;
  const { panel, square, mark, won, doubled } = surfacesOf(digital);
  // A border helps only if it stands out from the square itself. If it does, both warnings about
  // telling marked from unmarked squares are dropped.
  const bordered = marked.border && !hard(marked.borderColor, square);
  // The sentences come out in this order. Equal and merely similar marks are separate entries that
  // exclude each other, so a mark gets one of the two at most. The heading's font is skipped when
  // it is the title's, which has its own entry.
  const checks: [fails: boolean, sentence: string][] = [
    [
      unusual(title.family),
      `The font "${title.family}" may not be installed on every device. A device without it shows a standard font instead.`,
    ],
    [
      unusual(header.family) && !sameFont(header.family, title.family),
      `The heading font "${header.family}" may not be installed on every device. A device without it shows a standard font instead.`,
    ],
    [hard(title.color, square), 'The song titles are hard to read against the squares.'],
    [hard(header.color, panel), 'The card heading is hard to read against the card panel.'],
    [hard(marked.fg, mark), 'The title on a marked square is hard to read.'],
    [mark === square && !bordered, 'A marked square is the same colour as an unmarked one.'],
    [
      mark !== square && hard(mark, square) && !bordered,
      'A marked square looks much like an unmarked one. A border on it would help.',
    ],
    [
      marked.radius > 25 && hard(marked.fg, square),
      'With a rounded mark, part of the title sits on the square itself and is hard to read there.',
    ],
    [hard(button.fg, button.bg), 'The button text is hard to read.'],
    [hard(free.fg, free.bg), 'The star on the free square is hard to see.'],
    [hard(win.fg, won), 'The title on a winning square is hard to read.'],
    [alike(won, mark), 'A winning square looks much like a marked one.'],
    [alike(won, square), 'A winning square looks much like an unmarked one.'],
    [alike(next.color, square), 'The "one to go" frame is hard to see against the squares.'],
    [hard(doubles.fg, doubled), 'The title on a Show Doubles square is hard to read.'],
    [doubled === square, 'A Show Doubles square is the same colour as an ordinary one.'],
  ];
  return checks.filter(([fails]) => fails).map(([, sentence]) => sentence);
};
