import type { CardPdfRenderer } from '../../lib/cards/card-print.ts';
import { directTextWarning, directThemeWarning, noFontWarning } from '../../lib/cards/checks/export-texts.ts';
import {
  keepProblemChars,
  type PrintedItem,
  printedCardText,
  type TextProblem,
  wordOrderProblems,
} from '../../lib/cards/checks/printed-text.ts';
import { type CardDocument, findUnprintableText } from '../../lib/cards/direct/card-fonts.ts';
import { systemFontDirs } from '../../lib/cards/fonts/font-folders.ts';
import { StartFailed, scanInChild } from '../../lib/cards/fonts/font-process.ts';
import { findUncoveredChars } from '../../lib/cards/fonts/font-scan.ts';
import { CLASSIC_ID } from '../themes/index.ts';
import type { DeckToPrint } from './deck-to-print.ts';
import { confirmPdfWarning, type ExportHost } from './export-host.ts';

/** These checks are advice: one that fails is logged, and the export goes on. */
const advice = <Result>(name: string, check: () => Result, otherwise: Result): Result => {
  try {
    return check();
  } catch (error) {
    console.error(`create-pdf: could not ${name}:`, error);
    return otherwise;
  }
};

export const textOfDeck = ({ cards, settings, playlistName, theme }: DeckToPrint, renderer: CardPdfRenderer) => {
  const grids = cards.map(({ grid }) => grid);
  const { artist, title } = theme.print;
  const upper = renderer === 'html' ? { artist: artist.upper, title: title.upper } : {};
  return advice<PrintedItem[]>(
    'list the text of the cards',
    () => printedCardText(grids, settings, playlistName, upper),
    [],
  );
};

/** What the direct drawing gets wrong: characters that the card font lacks, and titles with their words reversed. */
export const directProblems = (document: CardDocument, items: readonly PrintedItem[]) => ({
  unprintable: advice<TextProblem[]>(
    'check card text against the font',
    () => findUnprintableText(document, items),
    [],
  ),
  reversed: advice<string[]>('check the word order', () => wordOrderProblems(items), []),
});

/** The characters that no installed font has. The scan takes seconds, so it has a process of its own where one can start. */
const findUncoveredCharsOffMain = async (characters: string[]): Promise<Set<string>> => {
  const folders = systemFontDirs();
  try {
    return await scanInChild(characters, folders);
  } catch (error) {
    if (!(error instanceof StartFailed)) throw error;
    console.error('create-pdf: the font check process failed, scanning in-process:', error);
    return findUncoveredChars(characters, folders);
  }
};

const withoutAnyFont = async (host: ExportHost, problems: readonly TextProblem[]): Promise<TextProblem[]> => {
  if (!problems.length) return [];
  host.showStage('fonts');
  try {
    const uncovered = await findUncoveredCharsOffMain([...new Set(problems.flatMap(({ chars }) => chars))]);
    return keepProblemChars(problems, (character) => uncovered.has(character));
  } catch (error) {
    console.error('create-pdf: could not scan the installed fonts:', error);
    return [];
  } finally {
    host.showStage(null);
  }
};

/**
 * Warns of text that this computer has no font for. Answers the characters that the host lets go, for the check after
 * printing not to raise them again; null for a cancel.
 */
export const confirmPageText = async (
  host: ExportHost,
  document: CardDocument,
  items: readonly PrintedItem[],
): Promise<ReadonlySet<string> | null> => {
  const problems = await withoutAnyFont(host, directProblems(document, items).unprintable);
  if (problems.length && !(await confirmPdfWarning(host, noFontWarning(problems)))) return null;
  return new Set(problems.flatMap(({ chars }) => chars));
};

/** Warns of what this run's choice of the direct drawing means for a deck; false for a cancel. */
export const confirmDirectDrawing = async (
  host: ExportHost,
  document: CardDocument,
  items: readonly PrintedItem[],
  { theme }: DeckToPrint,
): Promise<boolean> => {
  const { unprintable, reversed } = directProblems(document, items);
  const textIsFine = !unprintable.length && !reversed.length;
  if (!textIsFine && !(await confirmPdfWarning(host, directTextWarning(unprintable, reversed)))) return false;
  return theme.id === CLASSIC_ID || confirmPdfWarning(host, directThemeWarning(theme.name));
};
