/** Chapters with a form of their own. Each form names the places that miss it and what should stand there. */
import type { GuideBlock } from '../../lib/common/guide/blocks.ts';
import { inlineText } from '../../lib/common/guide/chapters.ts';
import type { Chapter, Fault } from './chapter.ts';
import { allOf } from './structure.ts';

interface Section {
  readonly title: string;
  readonly blocks: readonly GuideBlock[];
}

/** What stands under each heading of a level, up to the next of that level or above. */
const sectionsOf = ({ blocks }: Chapter, level: 2 | 3): readonly Section[] =>
  blocks.flatMap((block, at) => {
    if (block.t !== 'h' || block.level !== level) return [];
    // The search runs over all blocks, so `place > at` keeps it from finding this heading or an
    // earlier one. A section of level 3 also ends at a heading of level 2. The last section finds
    // no end, and the -1 becomes a slice to the end of the chapter.
    const end = blocks.findIndex((next, place) => place > at && next.t === 'h' && next.level <= level);
    return [{ title: block.text, blocks: blocks.slice(at + 1, end < 0 ? undefined : end) }];
  });

/**
 * `formFaults` hands both to `chapter.fault`: the words at fault, then what should stand there.
 */
type Miss = readonly [words: string, wanted: string];

const QUESTIONS_OF_PLAYERS = 22;

const questionsOfPlayers = (chapter: Chapter): readonly Miss[] => {
  // Only the last section of level 2 holds the questions. The defaults make a chapter without such
  // a heading report 0 questions instead of throwing.
  const { title = '', blocks = [] } = sectionsOf(chapter, 2).at(-1) ?? {};
  const questions = allOf(blocks, 'h').map(({ text }) => text);
  const misses = questions
    .filter((question) => !/^".+"$/.test(question))
    .map((question): Miss => [question, 'What a player asks stands in quotation marks.']);
  if (questions.length === QUESTIONS_OF_PLAYERS) return misses;
  return [...misses, [title, `Here are ${QUESTIONS_OF_PLAYERS} questions, not ${questions.length}.`]];
};

/**
 * A section without blocks is a miss too, as is one with a paragraph beside its list.
 */
const listsToTick = (chapter: Chapter): readonly Miss[] =>
  sectionsOf(chapter, 2)
    .filter(
      ({ blocks: [list, ...more] }) =>
        more.length ||
        list?.t !== 'list' ||
        list.ordered ||
        !list.items.every(({ content }) => inlineText(content).startsWith('[ ] ')),
    )
    .map(({ title }) => [title, 'A checklist is one bulleted list, each item beginning with "[ ] ".']);

/**
 * Rows of each table in the order of the chapter, heads not counted. Tables of 6 and 18 would be a
 * miss.
 */
const ROWS = [18, 6];

const tablesOfAnswers = (chapter: Chapter): readonly Miss[] => {
  const rows = allOf(chapter.blocks, 'table').map((table) => table.rows.length);
  if (rows.join() === ROWS.join()) return [];
  return [['', `The tables have ${ROWS.join(' and ')} rows, not ${rows.join(' and ')}.`]];
};

/**
 * Each title is compared with the one before it. The first is compared with an empty string, which
 * nothing sorts before, and equal titles pass. Digits sort before letters, which puts the grid
 * sizes first.
 */
const terms = (chapter: Chapter): readonly Miss[] =>
  sectionsOf(chapter, 3).flatMap(({ title, blocks }, at, all) => [
    ...(blocks.length === 1 && blocks[0]?.t === 'p' ? [] : [[title, 'A term has one paragraph.'] as const]),
    ...(title.localeCompare(all[at - 1]?.title ?? '', 'en') < 0
      ? [[title, 'Terms stand in the order of the alphabet, grid sizes first.'] as const]
      : []),
  ]);

/**
 * Leaves some room above the 80 columns that the message asks for. Table rows are exempt, because
 * Markdown cannot wrap them.
 */
const LONGEST_LINE = 88;
const STEPS = 5;
const STEPS_ALIKE = 4;

const wrappedSteps = ({ lines, sections }: Chapter): readonly Miss[] => {
  const steps = sections.filter(({ title }) => /^(Step )?\d/.test(title));
  // An id ending in "-2" counts as a heading that repeats an earlier one. Of the 10 steps, 4 must
  // have such an id, so one step differs between the systems.
  const alike = steps.filter(({ id }) => id.endsWith('-2'));
  return [
    ...lines
      .filter((line) => line.length > LONGEST_LINE && !line.startsWith('|'))
      .map((line): Miss => [line, 'Lines are wrapped at about 80 columns.']),
    ...(steps.length === 2 * STEPS && alike.length === STEPS_ALIKE
      ? []
      : [['', `A Mac and Windows have ${STEPS} numbered steps each, ${STEPS_ALIKE} of them worded alike.`] as const]),
  ];
};

/**
 * Keys are chapter names; a chapter that is not among them has no form and gets no faults from
 * here.
 */
const FORMS: Readonly<Record<string, (chapter: Chapter) => readonly Miss[]>> = {
  '23-for-your-players': questionsOfPlayers,
  '24-checklists': listsToTick,
  '25-troubleshooting-faq': tablesOfAnswers,
  '26-glossary': terms,
  '27-appendix-extended-display': wrappedSteps,
};

export const formFaults = (chapter: Chapter): readonly Fault[] =>
  (FORMS[chapter.name]?.(chapter) ?? []).flatMap(([words, wanted]) => chapter.fault(words, wanted));
