/** A chapter as the checks read it: each line of thought as plain text, with what is marked in it. */
import type { GuideBlock } from '../../lib/common/guide/blocks.ts';
import type { GuideInline } from '../../lib/common/guide/inline.ts';

export interface Mark {
  readonly kind: 'b' | 'i' | 'code' | 'link';
  readonly from: number;
  readonly to: number;
  readonly text: string;
  readonly href?: string;
}

export interface Passage {
  /** The cells of a table's row are parted by " | ". */
  readonly text: string;
  readonly marks: readonly Mark[];
  readonly kind: 'heading' | 'text' | 'row';
  /** Where the starting values of a table's row stand. */
  readonly values: readonly { readonly from: number; readonly to: number }[];
  /** The id of the heading of level 2 that it stands under. */
  readonly section: string | undefined;
}

export const isMarked = ({ marks }: Passage, kind: Mark['kind'], at: number): boolean =>
  marks.some((mark) => mark.kind === kind && mark.from <= at && at < mark.to);

/** The column of starting values: each of them comes from the application. */
export const STARTS_AS = 'Starts as';

const flatten = (inlines: readonly GuideInline[], start = 0): { text: string; marks: Mark[] } => {
  let text = '';
  const marks: Mark[] = [];
  for (const inline of inlines) {
    const from = start + text.length;
    const inner = 'v' in inline ? { text: inline.v, marks: [] } : flatten(inline.c, from);
    text += inner.text;
    marks.push(...inner.marks);
    if (inline.t === 'text') continue;
    const href = inline.t === 'link' ? { href: inline.href } : {};
    marks.push({ kind: inline.t, from, to: from + inner.text.length, text: inner.text, ...href });
  }
  return { text, marks };
};

type Found = Omit<Passage, 'section'>;

const rowOf = (cells: readonly (readonly GuideInline[])[], startsAs: readonly boolean[]): Found => {
  let text = '';
  const marks: Mark[] = [];
  const values: { from: number; to: number }[] = [];
  for (const [column, cell] of cells.entries()) {
    if (column) text += ' | ';
    const from = text.length;
    const flat = flatten(cell, from);
    text += flat.text;
    marks.push(...flat.marks);
    if (startsAs[column]) values.push({ from, to: text.length });
  }
  return { kind: 'row', text, marks, values };
};

const passagesIn = (block: GuideBlock): readonly Found[] => {
  switch (block.t) {
    case 'h':
      return [{ kind: 'heading', text: block.text, marks: [], values: [] }];
    case 'p':
      return [{ kind: 'text', ...flatten(block.c), values: [] }];
    case 'list':
      return block.items.flatMap(({ content, children }) => [
        { kind: 'text', ...flatten(content), values: [] } as const,
        ...children.flatMap(passagesIn),
      ]);
    case 'table': {
      const head = rowOf(block.head, []);
      const startsAs = block.head.map((cell) => flatten(cell).text === STARTS_AS);
      return [head, ...block.rows.map((cells) => rowOf(cells, startsAs))];
    }
    case 'callout':
      return block.blocks.flatMap(passagesIn);
  }
};

export const passagesOf = (blocks: readonly GuideBlock[]): readonly Passage[] => {
  let section: string | undefined;
  return blocks.flatMap((block) => {
    if (block.t === 'h' && block.level === 2) section = block.id;
    return passagesIn(block).map((passage) => ({ ...passage, section }));
  });
};
