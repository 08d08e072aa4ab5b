/*
 * Draws an answer from the outside in: the text is parsed into blocks, blocks into lines or items,
 * and those into runs. Each value is passed to React as a child and not as HTML, so tags in an
 * answer appear as the characters they are.
 */
import { Children, type ReactNode } from 'react';
import { type AnswerBlock, parseAnswerBlocks } from './answer-blocks.ts';
import type { AnswerRun } from './answer-inline.ts';

/** Draws what never changes its order, so that a place is as good as a name. */
const each = <Item,>(items: readonly Item[], draw: (item: Item) => ReactNode) => Children.toArray(items.map(draw));

const drawRun = ({ type, value }: AnswerRun): ReactNode => {
  switch (type) {
    case 'strong':
      return <strong>{value}</strong>;
    case 'em':
      return <em>{value}</em>;
    case 'code':
      return <code className="rounded-small bg-pressed px-1.5 py-0.5 font-mono text-small">{value}</code>;
    case 'text':
      return value;
  }
};

/**
 * The minimum height keeps an empty line visible, as within a fence. A span made a block is used
 * because a paragraph may not hold block elements.
 */
const drawLine = (runs: readonly AnswerRun[]) => <span className="block min-h-6">{each(runs, drawRun)}</span>;
const drawItem = (runs: readonly AnswerRun[]) => <li>{each(runs, drawRun)}</li>;

const drawBlock = (block: AnswerBlock) => {
  if (block.type === 'paragraph') return <p className="whitespace-pre-wrap">{each(block.lines, drawLine)}</p>;
  const items = each(block.items, drawItem);
  // An ordered list goes on from the answer's own number, so one that begins with "3." is drawn
  // from 3.
  return block.ordered ? (
    <ol start={block.start} className="flex list-decimal flex-col gap-1 pl-7">
      {items}
    </ol>
  ) : (
    <ul className="flex list-disc flex-col gap-1 pl-7">{items}</ul>
  );
};

/**
 * Gives the blocks without an element around them, so the parent's own layout sets the space
 * between them.
 */
export const AnswerText = ({ text }: { text: string }) => each(parseAnswerBlocks(text), drawBlock);
