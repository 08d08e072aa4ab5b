/*
 * Turns parsed guide blocks into React elements: headings, paragraphs, lists, tables and callouts.
 * GuideBlocks hands each block to drawBlock, which sends running text on to drawInlines and, for a
 * callout, comes back to GuideBlocks for the blocks inside it. The onFollow callback travels down
 * the whole way to the links. Because GuideBlocks is memoized on both props, a caller that passes
 * a new onFollow each time has everything drawn again.
 */
import { Info, Lightbulb, type LucideIcon, TriangleAlert } from 'lucide-react';
import { createElement, Fragment, memo, type ReactNode } from 'react';
import type { CalloutKind, GuideBlock } from '../../../lib/common/guide/blocks.ts';
import type { GuideList } from '../../../lib/common/guide/list.ts';
import { drawInlines, type FollowLink } from './guide-inlines.tsx';

const CALLOUT_STYLES: Readonly<Record<CalloutKind, { icon: LucideIcon; box: string; sign: string }>> = {
  tip: { icon: Lightbulb, box: 'border-accent-edge bg-accent-edge/10', sign: 'text-accent-ink' },
  note: { icon: Info, box: 'border-note-ink bg-note-ink/10', sign: 'text-note-ink' },
  important: { icon: TriangleAlert, box: 'border-warning-ink bg-warning-ink/10', sign: 'text-warning-ink' },
};

/**
 * The flash shows only while the element also has the class guide-flash, which is not set here. A
 * reader who prefers reduced motion gets a tinted background with it.
 */
const HEADING =
  'scroll-mt-3 font-display outline-none [&.guide-flash]:animate-flash motion-reduce:[&.guide-flash]:bg-accent-edge/25';
/**
 * Looked up by the block's level, the same number that makes the tag, so a level added to the
 * blocks needs a look here.
 */
const HEADING_LOOKS = {
  1: 'text-title',
  2: 'mt-6 border-line border-t pt-5 text-dialog',
  3: 'mt-3 text-heading',
};

/**
 * Calls itself for lists nested in an item, each of which may be ordered or not on its own. Items
 * are spread as separate arguments instead of passed as an array, so React asks for no keys; that
 * suits text whose order is fixed.
 */
const drawList = ({ ordered, items }: GuideList, onFollow: FollowLink): ReactNode =>
  createElement(
    ordered ? 'ol' : 'ul',
    { className: `flex flex-col gap-2 pl-7 in-[li]:mt-2 ${ordered ? 'list-decimal' : 'list-disc'}` },
    ...items.map(({ content, children }) =>
      createElement(
        'li',
        null,
        ...drawInlines(content, onFollow),
        ...children.map((child) => drawList(child, onFollow)),
      ),
    ),
  );

/**
 * Set once on the table and applied to its cells through a selector, since row gives the cells no
 * classes of their own.
 */
const CELLS = '[&_:is(td,th)]:px-3 [&_:is(td,th)]:py-2.5 [&_:is(td,th)]:text-left [&_:is(td,th)]:align-top';

/**
 * Builds the head and the body with one row function. An empty head cell becomes a td, so that a
 * screen reader does not announce it as a heading.
 */
const drawTable = ({ head, rows }: Extract<GuideBlock, { t: 'table' }>, onFollow: FollowLink) => {
  // A corner without words heads no column.
  const row = (tag: 'th' | 'td', cells: typeof head) =>
    createElement(
      'tr',
      null,
      ...cells.map((cell) => createElement(cell.length ? tag : 'td', null, ...drawInlines(cell, onFollow))),
    );
  // A table wider than the article scrolls within this box, not along with the page.
  return (
    <div className="overflow-x-auto rounded-control border border-line">
      <table className={`w-full ${CELLS}`}>
        <thead className="border-edge border-b bg-raised font-bold">{row('th', head)}</thead>
        {createElement('tbody', { className: 'divide-y divide-line' }, ...rows.map((cells) => row('td', cells)))}
      </table>
    </div>
  );
};

const drawBlock = (block: GuideBlock, onFollow: FollowLink) => {
  switch (block.t) {
    case 'h':
      // The level goes straight into the tag, so level 2 gives h2. The id is what
      // useCurrentSection looks for on h2 and h3, and what names the section to the contents.
      return createElement(
        `h${block.level}`,
        // It takes the focus when the host goes to it: the keys then scroll from here.
        { id: block.id, tabIndex: -1, className: `${HEADING} ${HEADING_LOOKS[block.level]}` },
        block.text,
      );
    case 'p':
      return createElement('p', null, ...drawInlines(block.c, onFollow));
    case 'list':
      return drawList(block, onFollow);
    case 'table':
      return drawTable(block, onFollow);
    // A callout holds blocks of its own, drawn by the same component, so lists and tables work
    // inside it too.
    case 'callout': {
      const { icon: Icon, box, sign } = CALLOUT_STYLES[block.kind];
      return (
        <div role="note" className={`flex gap-3 rounded-card border px-4 py-3 ${box}`}>
          <Icon aria-hidden className={`mt-0.5 size-5 shrink-0 ${sign}`} />
          <div className="flex min-w-0 flex-1 flex-col gap-3">
            <GuideBlocks blocks={block.blocks} onFollow={onFollow} />
          </div>
        </div>
      );
    }
  }
};

/** What the guide's reader has read. It is drawn anew only for other blocks. */
export const GuideBlocks = memo(({ blocks, onFollow }: { blocks: readonly GuideBlock[]; onFollow: FollowLink }) =>
  createElement(Fragment, null, ...blocks.map((block) => drawBlock(block, onFollow))),
);
