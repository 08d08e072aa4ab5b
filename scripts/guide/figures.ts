/** Every figure of a chapter against what it comes from. */
import type { Chapter, Fault } from './chapter.ts';
import { constantsWorth, type Figure } from './constants.ts';
import { everywhere } from './figures/everywhere.ts';
import { isLabel, QUOTED } from './labels.ts';
import type { Passage } from './passages.ts';
import { NUMBER_WORDS, type Tie, waysToWrite } from './ties.ts';
import { escaped } from './wording.ts';

/**
 * Offsets within one passage's text; `to` is the first place after the span.
 */
interface Span {
  readonly from: number;
  readonly to: number;
}

/** "One" and "two" are mostly no figures. */
const COUNTS = NUMBER_WORDS.slice(3).join('|');
/**
 * A point, comma or colon belongs to a number only when a digit follows: "1,000" is one figure,
 * and the full stop after "5." stays out. Digits right after a letter are no figure.
 */
const NUMBER = String.raw`(?<![\p{L}\d])\d+(?:[.,:]\d+)*|(?<!\p{L})(?:${COUNTS})(?!\p{L})`;
const ADDRESS = String.raw`[\w.+-]+@[\w.-]+\w|(?:https?:\/\/)?(?:[a-z\d-]+\.)+[a-z]{2,}(?:\/[\w\/-]*)?`;
/**
 * Addresses come first, so that digits at the start of one are not taken for a number.
 */
const FIGURE = new RegExp(`${ADDRESS}|${NUMBER}`, 'giu');

/** "Step 1: " and "1. " number the headings themselves. */
const HEADING_NUMBER = /^(?:Step )?\d+[.:]/g;

const spansOf = (text: string, pattern: RegExp): readonly Span[] =>
  Array.from(text.matchAll(pattern), ({ index, 0: found }) => ({ from: index, to: index + found.length }));

/**
 * One span must hold the whole figure; overlapping it is not enough.
 */
const covers = (spans: readonly Span[], { from, to }: Span): boolean =>
  spans.some((span) => span.from <= from && to <= span.to);

/** Keys, names of files, labels and messages have a check of their own, or need none. */
const heldOtherwise = ({ text, marks, kind }: Passage): readonly Span[] => [
  ...marks.filter((mark) => mark.kind === 'code' || isLabel(mark)),
  ...spansOf(text, QUOTED),
  ...(kind === 'heading' ? spansOf(text, HEADING_NUMBER) : []),
];

/** Where the figures of a tie stand in a text, each looking as `look` says; the whole of its words when it has none. */
const spansOfTie = ({ words, figures }: Tie, text: string, look: (figure: Figure) => string): readonly Span[] => {
  // Every figure becomes one capturing group, so what `look` returns must have no capturing group
  // of its own, or the spans below would shift.
  const parts = words.map((part, at) => escaped(part) + (at < figures.length ? `(${look(figures[at] ?? '')})` : ''));
  const pattern = new RegExp(`(?<![\\p{L}\\d])${parts.join('')}(?![\\p{L}\\d])`, 'dgu');
  // The first entry is the whole match. It is dropped when there are figures, so that a tie holds
  // these and not the words around them.
  return Array.from(text.matchAll(pattern)).flatMap(({ indices = [] }) =>
    (figures.length ? indices.slice(1) : indices).flatMap((span) => (span ? { from: span[0], to: span[1] } : [])),
  );
};

const asItIs = (figure: Figure): string => waysToWrite(figure).map(escaped).join('|');
/**
 * Stops at a space or a bar, so a match stays within one cell of a table.
 */
const asAnything = (): string => '[^\\s|]+';

const shown = ({ words, figures }: Tie): string =>
  words.map((part, at) => part + (at < figures.length ? waysToWrite(figures[at] ?? '')[0] : '')).join('');

/** What a tie holds in each passage, and what is wrong with it. */
const holdFigures = (chapter: Chapter, tie: Tie, tiesFile: string) => {
  // Both results have one entry for each passage, in the order of the passages; `figureFaults`
  // relies on that to pair them.
  const inPassages = (look: (figure: Figure) => string) =>
    chapter.passages.map(({ text }) => spansOfTie(tie, text, look));
  const right = inPassages(asItIs);
  // One right place is enough for the tie. The same words with another figure elsewhere are not
  // held by it, and come out as loose.
  if (right.some((spans) => spans.length)) return { spans: right, faults: [] };
  const wrong = inPassages(asAnything);
  const at = wrong.findIndex((spans) => spans.length);
  const faults =
    at < 0
      ? [{ file: tiesFile, message: `"${shown(tie)}" stands nowhere in ${chapter.file}.` }]
      : chapter.fault(chapter.passages[at]?.text ?? '', `The application says "${shown(tie)}" here.`);
  // The wrong figures count as held, since the fault above already tells of them.
  return { spans: wrong, faults };
};

const MOST_NAMES = 5;

const around = (text: string, { from, to }: Span): string =>
  `${from > 25 ? '…' : ''}${text.slice(Math.max(0, from - 25), to + 25)}${text.length > to + 25 ? '…' : ''}`;

/**
 * "twelve" gives 12 by its place in the list, and "1,000" gives 1000. An address gives NaN, for
 * which no constant is found.
 */
const worthOf = (figure: string): number => {
  const word = NUMBER_WORDS.indexOf(figure.toLowerCase());
  return word < 0 ? Number(figure.replaceAll(',', '')) : word;
};

const untied = (chapter: Chapter, { text }: Passage, span: Span, tiesFile: string): readonly Fault[] => {
  const figure = text.slice(span.from, span.to);
  const names = constantsWorth(worthOf(figure), text).slice(0, MOST_NAMES).join(', ');
  return chapter.fault(
    text,
    `Nothing holds "${figure}" in "${around(text, span)}". Tie it in ${tiesFile}${names && `, perhaps to ${names}`}.`,
  );
};

export const figureFaults = (chapter: Chapter, ties: readonly Tie[], tiesFile: string): readonly Fault[] => {
  const holds = ties.map((tie) => holdFigures(chapter, tie, tiesFile));
  const loose = chapter.passages.flatMap((passage, at) => {
    const tied = holds.flatMap(({ spans }) => spans[at] ?? []);
    const held = [
      ...tied,
      ...heldOtherwise(passage),
      ...everywhere.flatMap((tie) => spansOfTie(tie, passage.text, asItIs)),
    ];
    // A figure must lie within something held. For a table's value it is the other way round: a
    // tied span somewhere inside it is enough, and marks, quotations or `everywhere` do not count.
    return [
      ...spansOf(passage.text, FIGURE).filter((figure) => !covers(held, figure)),
      ...passage.values.filter((value) => !tied.some((span) => covers([value], span))),
    ].flatMap((span) => untied(chapter, passage, span, tiesFile));
  });
  return [...holds.flatMap(({ faults }) => faults), ...loose];
};
