/**
 * The guide's own small Markdown, read line by line: headings, paragraphs, lists, tables and callouts. Whatever else a
 * chapter holds is shown as the text it is.
 */
import { type GuideInline, parseGuideInline } from './inline.ts';
import { isBlank, isListItem, isTableLine, tableCells } from './lines.ts';
import { type GuideList, parseGuideList } from './list.ts';
import { foldText } from './words.ts';

type Cells = readonly (readonly GuideInline[])[];

/**
 * A "warning" label is read too, but becomes "important".
 */
export type CalloutKind = 'tip' | 'note' | 'important';

export type GuideBlock =
  | { readonly t: 'h'; readonly level: 1 | 2 | 3; readonly text: string; readonly id: string }
  | { readonly t: 'p'; readonly c: readonly GuideInline[] }
  | GuideList
  | { readonly t: 'table'; readonly head: Cells; readonly rows: readonly Cells[] }
  | { readonly t: 'callout'; readonly kind: CalloutKind; readonly blocks: readonly GuideBlock[] };

/** How many headings of a chapter have had an id so far. */
export type HeadingCounts = Map<string, number>;

/**
 * A fourth "#" or a missing title makes the line ordinary text.
 */
const HEADING = /^(#{1,3})\s+(\S.*)$/s;
/**
 * Only the start of the line is tested, so the first cell decides and its leading "|" may be
 * absent.
 */
const SEPARATOR = /^\s*\|?\s*:?--/;
/**
 * The colon may stand inside or outside the bold. Spaces after it go, but a line break stays, so
 * the block structure below the label is kept.
 */
const CALLOUT_LABEL = /^\*\*(tip|note|important|warning):?\*\*:?[^\S\n]*/i;

/**
 * Apostrophes go before the hyphens are set, so "what's new?" gives "whats-new" and not
 * "what-s-new".
 */
export const headingSlug = (text: string): string =>
  foldText(text)
    .replaceAll(/['\u2019]/g, '')
    .replaceAll(/[^a-z0-9]+/g, '-')
    .replaceAll(/^-|-$/g, '');

/** The second heading of the same words ends in "-2". */
const headingId = (text: string, counts: HeadingCounts): string => {
  // A title that leaves nothing for a slug still needs an id.
  const base = headingSlug(text) || 'section';
  const count = (counts.get(base) ?? 0) + 1;
  counts.set(base, count);
  return count === 1 ? base : `${base}-${count}`;
};

/**
 * Needed because a paragraph has no mark of its own: a heading, callout, list or table may follow
 * it without a blank line.
 */
const endsParagraph = (line: string): boolean =>
  isBlank(line) || /^#{1,3}\s/.test(line) || line.startsWith('>') || isListItem(line) || isTableLine(line);

/** Where the run of lines that begins at `start` ends. */
const endOfRun = (lines: readonly string[], start: number, belongs: (line: string) => boolean): number => {
  // The line at `start` is never tested, so the end lies at least one line further and the caller
  // always moves on.
  const end = lines.findIndex((line, at) => at > start && !belongs(line));
  return end < 0 ? lines.length : end;
};

const calloutOf = (quoted: readonly string[], counts: HeadingCounts): GuideBlock => {
  // Only one space after ">" is dropped, so deeper indents survive for nested lists.
  const text = quoted.map((line) => line.replace(/^>\s?/, '')).join('\n');
  const label = CALLOUT_LABEL.exec(text)?.[1]?.toLowerCase();
  return {
    t: 'callout',
    kind: label === 'tip' || label === 'note' ? label : 'important',
    blocks: parseGuideBlocks(text.replace(CALLOUT_LABEL, ''), counts),
  };
};

/** Reads a chapter. Headings inside its callouts share the chapter's counts. */
export const parseGuideBlocks = (text: string, counts: HeadingCounts = new Map()): readonly GuideBlock[] => {
  const lines = text.replaceAll(/\r\n?/g, '\n').split('\n');
  const blocks: GuideBlock[] = [];
  // The header has no step: each branch must move `at` forward itself, or the loop would not end.
  for (let at = 0; at < lines.length; ) {
    const line = lines[at] ?? '';
    const heading = HEADING.exec(line);
    if (isBlank(line)) {
      at += 1;
    } else if (heading) {
      // Closing marks are dropped: "## Cards ##" gives "Cards".
      const title = (heading[2] ?? '').trimEnd().replace(/\s*#+$/, '');
      const level = heading[1]?.length as 1 | 2 | 3;
      blocks.push({ t: 'h', level, text: title, id: headingId(title, counts) });
      at += 1;
    } else if (line.startsWith('>')) {
      const end = endOfRun(lines, at, (quoted) => quoted.startsWith('>'));
      blocks.push(calloutOf(lines.slice(at, end), counts));
      at = end;
    } else if (isTableLine(line) && SEPARATOR.test(lines[at + 1] ?? '')) {
      const end = endOfRun(lines, at + 1, isTableLine);
      blocks.push({ t: 'table', head: tableCells(line), rows: lines.slice(at + 2, end).map(tableCells) });
      at = end;
    } else if (isListItem(line)) {
      const { block, next } = parseGuideList(lines, at);
      blocks.push(block);
      at = next;
    } else {
      // A "|" line without a separator below it also lands here, as text. Lines are joined before
      // the marks are read, so bold may span a line break.
      const end = endOfRun(lines, at, (following) => !endsParagraph(following));
      const joined = lines.slice(at, end).map((part) => part.trim());
      blocks.push({ t: 'p', c: parseGuideInline(joined.join(' ')) });
      at = end;
    }
  }
  return blocks;
};
