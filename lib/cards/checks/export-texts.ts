import { installAdvice } from '../fonts/font-advice.ts';
import type { TextProblem } from './printed-text.ts';

/** A message box of an export: its sentence, and what stands below it. */
export interface BoxText {
  message: string;
  detail: string;
}

const MOST_LINES = 8;
const MOST_OF_A_SONG = 70;
const FREE_FONTS = 'Free fonts for every language: https://fonts.google.com/noto';

const characters = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

/** Cuts a text to `most` characters as a person counts them, so that no emoji or accented letter is cut in half. */
export const shortenForDialog = (text: string, most: number): string => {
  const all = Array.from(characters.segment(text), ({ segment }) => segment);
  return all.length > most ? `${all.slice(0, most - 1).join('')}…` : text;
};

const bullets = (lines: readonly string[]): string => {
  const shown = lines.slice(0, MOST_LINES).map((line) => `• ${line}`);
  if (lines.length > MOST_LINES) shown.push(`…and ${lines.length - MOST_LINES} more`);
  return shown.join('\n');
};

/** Songs in their words, each cut to a line or two. */
export const songLines = (songs: readonly string[]): string =>
  bullets(songs.map((song) => shortenForDialog(song, MOST_OF_A_SONG)));

const textProblemLines = (problems: readonly TextProblem[]): string =>
  bullets(problems.map(({ label, chars }) => `${label}  (${chars.join(' ')})`));

const adviceLines = (problems: readonly TextProblem[]): string =>
  installAdvice(problems.flatMap(({ chars }) => chars))
    .map((line) => `• ${line}`)
    .join('\n');

export const paragraphs = (...parts: (string | false)[]): string => parts.filter(Boolean).join('\n\n');

const wordOrderPart = (titles: readonly string[]) =>
  titles.length > 0 && `These Hebrew titles will print with their words in the wrong order:\n\n${bullets(titles)}`;

export const noFontWarning = (problems: readonly TextProblem[]): BoxText => ({
  message: 'This computer has no font for some of the text',
  detail: paragraphs(
    'No font installed on this computer has the characters shown in brackets, so they will print as empty boxes:',
    textProblemLines(problems),
    `Install a font for them, then export again:\n${adviceLines(problems)}`,
    FREE_FONTS,
  ),
});

export const lostTextWarning = (problems: readonly TextProblem[]): BoxText => ({
  message: 'Some text did not make it into the PDF',
  detail: paragraphs(
    'These characters are on the cards but are missing from the PDF, so they would print as gaps:',
    textProblemLines(problems),
    `The font this computer used for them could not be built into the PDF. Installing one of these usually fixes it:\n${adviceLines(problems)}`,
    FREE_FONTS,
  ),
});

export const overflowWarning = (songs: readonly string[], smallestPt: number): BoxText => ({
  message: 'Some song names are too long for their square',
  detail: paragraphs(
    `Even at the smallest text size (${smallestPt}pt) these do not fit, so their text will run over the grid line into the next square:`,
    songLines(songs),
    'Shorten the artist or title in the Media Library, or save anyway.',
  ),
});

/** The direct drawing is chosen, and cannot draw some of the text. */
export const directTextWarning = (problems: readonly TextProblem[], hebrew: readonly string[]): BoxText => ({
  message: 'Some titles will not print correctly',
  detail: paragraphs(
    problems.length > 0 &&
      `The card font has no characters for the symbols shown in brackets, so they will print as empty boxes:\n\n${textProblemLines(problems)}`,
    wordOrderPart(hebrew),
    'The card font covers Latin, Greek and Cyrillic. Edit these songs in the Media Library, or save anyway.',
  ),
});

export const directThemeWarning = (themeName: string): BoxText => ({
  message: 'Card themes are not printed by the older renderer',
  detail: `This computer is set to the older renderer (TAVELO_PDF_RENDERER=direct), which prints the standard card only. The cards will not have the look of "${themeName}".`,
});

/** The host has accepted the direct drawing in place of the failed way, and it cannot draw some of the text. */
export const fallbackTextWarning = (problems: readonly TextProblem[], hebrew: readonly string[]): BoxText => ({
  message: 'The older renderer will get some titles wrong',
  detail: paragraphs(
    problems.length > 0 &&
      `These have characters its font cannot draw, shown in brackets, so they will print as empty boxes:\n\n${textProblemLines(problems)}`,
    wordOrderPart(hebrew),
    'Save anyway, or Cancel.',
  ),
});

/** Pictures of the card settings that would be missing from the cards, a line each. */
export const lostPictureWarning = (lost: readonly string[]): BoxText => ({
  message: lost.length > 1 ? 'The cards will print without two pictures' : 'The cards will print without a picture',
  detail: paragraphs(lost.join('\n'), 'Lost pictures can be chosen again, or removed, in Card Settings.'),
});

/**
 * `themeName` is that of a theme other than the standard one, which the older renderer would not print; `lost` are the
 * pictures that it cannot.
 */
export const fallbackOffer = (reason: string, themeName?: string, lost: readonly string[] = []): BoxText => ({
  message: 'The PDF could not be made',
  detail: paragraphs(
    reason,
    themeName !== undefined &&
      `The older renderer does not print card themes: the cards will have the standard look, not "${themeName}".`,
    lost.length > 0 && `The cards will be without:\n${lost.join('\n')}`,
    'Make it with the older renderer instead? It works on every computer, but titles in scripts other than Latin, Greek and Cyrillic (Chinese, Arabic, Thai, emoji…) may print as blank boxes.',
  ),
});
