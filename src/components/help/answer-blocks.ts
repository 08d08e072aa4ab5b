/** The assistant's own Markdown: paragraphs and lists. Whatever else an answer holds stands as it was written. */
import { type AnswerRun, parseAnswerInline } from './answer-inline.ts';

type Runs = readonly AnswerRun[];

/**
 * The start matters to ordered lists alone; bullets carry 1.
 */
export type AnswerBlock =
  | { readonly type: 'paragraph'; readonly lines: readonly Runs[] }
  | { readonly type: 'list'; readonly ordered: boolean; readonly start: number; readonly items: readonly Runs[] };

/** A longer answer is shown as plain text. */
const ANSWER_PLAIN_LIMIT = 20_000;
const TAB_WIDTH = 4;

/**
 * One to three digits, at most three blanks before them and at least one behind the mark, so
 * "1234. long" and "-joined" remain text.
 */
const ORDERED_ITEM = /^(\s{0,3})(\d{1,3})[.)]\s+(.*)$/s;
const BULLET_ITEM = /^(\s{0,3})[-*+]\s+(.*)$/s;
const FENCE = /^\s{0,3}(`{3,}|~{3,})/;

/**
 * A tab reaches to the next multiple of four: a blank and a tab make 4, a tab and a blank 5.
 */
const indentWidth = (blanks: string): number =>
  Array.from(blanks).reduce(
    (width, blank) => (blank === '\t' ? (Math.floor(width / TAB_WIDTH) + 1) * TAB_WIDTH : width + 1),
    0,
  );

const listItem = (line: string) => {
  const [, orderedIndent, number, orderedText] = ORDERED_ITEM.exec(line) ?? [];
  if (number)
    return { ordered: true, start: Number(number), indent: indentWidth(orderedIndent ?? ''), text: orderedText ?? '' };
  const [, indent, text] = BULLET_ITEM.exec(line) ?? [];
  // An item may be empty, as in a dash with one blank behind it, so only undefined means that
  // nothing matched.
  return text === undefined ? null : { ordered: false, start: 1, indent: indentWidth(indent ?? ''), text };
};

const plain = (value: string): Runs => [{ type: 'text', value }];

/**
 * Reads line by line. A block is pushed as soon as it begins and grows afterwards through the
 * array that it shares with paragraph or list.
 */
export const parseAnswerBlocks = (answer: string): readonly AnswerBlock[] => {
  const text = answer.replaceAll(/\r\n?/g, '\n');
  if (text.length > ANSWER_PLAIN_LIMIT) return [{ type: 'paragraph', lines: [plain(text)] }];

  const blocks: AnswerBlock[] = [];
  /** The block that the next line may still belong to. */
  let paragraph: Runs[] | null = null;
  let list: { ordered: boolean; items: Runs[] } | null = null;
  let fence: string | null = null;
  /** How deep the items of the list stand; deeper ones are no items of their own. */
  let base: number | null = null;

  // Leaves base alone, so an indented item behind an empty line still counts as deeper.
  const close = () => {
    paragraph = null;
    list = null;
  };
  const addLine = (runs: Runs) => {
    list = null;
    if (!paragraph) {
      paragraph = [];
      blocks.push({ type: 'paragraph', lines: paragraph });
    }
    paragraph.push(runs);
  };
  const addItem = ({ ordered, start, indent, text }: NonNullable<ReturnType<typeof listItem>>) => {
    paragraph = null;
    if (list?.ordered !== ordered) {
      list = { ordered, items: [] };
      blocks.push({ type: 'list', start, ...list });
    }
    // An item further left lowers the limit: after indents 2 and 0, another item at 2 is deeper
    // and becomes text.
    base = Math.min(base ?? indent, indent);
    list.items.push(parseAnswerInline(text));
  };

  for (const line of text.split('\n')) {
    const [, marker = null] = FENCE.exec(line) ?? [];
    if (fence || marker) {
      addLine(plain(line));
      // Only a marker of the same sign and at least the same length closes the fence, so three
      // backticks do not end four. Without an end it runs to the end of the answer.
      if (!fence) fence = marker;
      else if (marker?.startsWith(fence)) fence = null;
      continue;
    }
    const item = listItem(line);
    if (item && (base === null || item.indent <= base)) addItem(item);
    else if (!line.trim()) close();
    else {
      // A line that starts at the very left ends the nesting, so the next list may be indented
      // anew.
      if (!/^\s/.test(line)) base = null;
      addLine(parseAnswerInline(line));
    }
  }
  return blocks;
};
