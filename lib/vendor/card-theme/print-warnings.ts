/*
 * Compares the colours of a printed card with the surfaces behind them and returns a sentence for
 * each pair that is too close. Only what will really be printed is judged, so the caller describes
 * the content and the theme supplies the colours. A visible background picture ends the check
 * early with one general sentence, because contrast needs a single known colour behind the text.
 */
import { contrastRatio } from './colours.ts';
import { type CardTheme, printSurfaces } from './theme.ts';

/** Below this, text on a printed card is hard to read across a table. */
export const MIN_CONTRAST = 3;
/** A line or a ring is only seen, not read. */
export const MIN_LINE_CONTRAST = 1.3;

/**
 * An absent value counts as printed: both artist and title, the header text and the free square.
 */
export interface PrintedContent {
  displayOption?: string;
  hasHeaderText?: boolean;
  hasFreeSquare?: boolean;
}

/** Sentences for the host about paper colours that would be hard to read. */
export const printContrastWarnings = (
  theme: CardTheme,
  { displayOption = 'Artist - Title', hasHeaderText = true, hasFreeSquare = true }: PrintedContent = {},
): string[] => {
  const { print } = theme;
  // A fully opaque background colour hides the picture, and a picture at opacity 0 is not seen; in
  // both cases the colour checks still run.
  if (print.card.image && print.card.imageOpacity > 0 && print.card.bgOpacity < 1) {
    return ['This theme has a background picture, so check the preview to make sure the text is easy to read over it.'];
  }
  const { card, cell, free } = printSurfaces(theme);
  // The limit itself passes: on white, #949494 is accepted and #959595 is named.
  const faint = (text: string, surface: string) => contrastRatio(text, surface) < MIN_CONTRAST;
  // A line is lost only if it fades into every surface given. Pale #eee grid lines on a white card
  // are kept when the squares are black.
  const lost = (line: string, ...surfaces: string[]) =>
    surfaces.every((surface) => contrastRatio(line, surface) < MIN_LINE_CONTRAST);
  const star = print.free.fallback === 'star';
  // A picture takes the place of star and text, and an empty text prints nothing, though a star
  // ignores the text.
  const freePrints = hasFreeSquare && !print.free.image && (star || print.free.text !== '');
  // The order here is the order of the returned sentences.
  const checks: [fails: boolean, sentence: string][] = [
    [
      displayOption !== 'Artist Only' && faint(print.title.color, cell),
      'The song title is hard to read against its square.',
    ],
    [
      ['Artist - Title', 'Artist Only'].includes(displayOption) && faint(print.artist.color, cell),
      'The artist is hard to read against its square.',
    ],
    [faint(print.header.color, card), 'The playlist name is hard to read against the card background.'],
    [hasHeaderText && faint(print.sub.color, card), 'The header text is hard to read against the card background.'],
    [faint(print.number.color, card), 'The card number is hard to read against the card background.'],
    [lost(print.number.ring, card), 'The ring round the card number is hard to see against the card background.'],
    [print.grid.widthPt > 0 && lost(print.grid.color, card, cell), 'The grid lines are hard to see.'],
    [
      freePrints && faint(print.free.color, free),
      `The free-space ${star ? 'star' : 'text'} is hard to see against its square.`,
    ],
  ];
  return checks.filter(([fails]) => fails).map(([, sentence]) => sentence);
};
