/** What a chapter consists of, against the outline of the guide and the Markdown that its reader knows. */
import type { GuideBlock } from '../../lib/common/guide/blocks.ts';
import type { Chapter, Fault } from './chapter.ts';
import type { ChapterOutline } from './outline.ts';
import { isMarked, passagesOf } from './passages.ts';

/**
 * Narrows the union by its `t`, so that what allOf returns can be read for `head`, `rows`, `level`
 * or `kind` without a cast at the call.
 */
type BlockOf<Kind extends GuideBlock['t']> = Extract<GuideBlock, { t: Kind }>;

/** The blocks of a kind, in callouts too. */
export const allOf = <Kind extends GuideBlock['t']>(
  blocks: readonly GuideBlock[],
  kind: Kind,
): readonly BlockOf<Kind>[] =>
  blocks.flatMap((block) => [
    ...(block.t === kind ? [block as BlockOf<Kind>] : []),
    ...(block.t === 'callout' ? allOf(block.blocks, kind) : []),
  ]);

/** The words by which a block is found in its chapter. */
export const firstWords = (block: GuideBlock): string => passagesOf([block])[0]?.text ?? '';

/** Marks that the reader takes for text. */
const LEFT_MARKS = /\*\*|`|\]\(|<\/?[a-z]|^#+\s|^\||^-{3}|(?<!\w)_\S/;

/**
 * A passage gives at most one round of faults, for its first mark. LEFT_MARKS must stay without
 * the g flag: with it, exec would remember its place and begin the next passage somewhere in the
 * middle.
 */
const markupFaults = (chapter: Chapter): readonly Fault[] =>
  chapter.passages.flatMap((passage) => {
    const { text } = passage;
    const found = LEFT_MARKS.exec(text);
    // A mark inside a code span is meant to be seen as it is, so it is no fault.
    if (!found || isMarked(passage, 'code', found.index)) return [];
    return chapter.fault(text, `The page would show "${found[0]}" as it stands: its Markdown has no such mark here.`);
  });

const tableFaults = (chapter: Chapter): readonly Fault[] => {
  // Compared as text, not as numbers: a name starting "13-" sorts before "14" and may have 5
  // columns, while "14-" sorts behind it and may have 4. This relies on names that begin with two
  // digits.
  const most = chapter.file < '14' ? 5 : 4;
  return allOf(chapter.blocks, 'table').flatMap((table) => {
    const columns = table.head.length;
    return [
      ...(columns < 2 || columns > most
        ? chapter.fault(firstWords(table), `This table has ${columns} columns; here they have 2 to ${most}.`)
        : []),
      ...(table.rows.some((row) => row.length !== columns)
        ? chapter.fault(firstWords(table), 'A row of this table is longer or shorter than its head.')
        : []),
    ];
  });
};

const countFaults = (chapter: Chapter, outline: ChapterOutline): readonly Fault[] => {
  const ofLevel = (level: number) => chapter.sections.filter((section) => section.level === level).length;
  const callouts = allOf(chapter.blocks, 'callout').map(({ kind }) => kind);
  // A row is a fault when found and wanted differ. Where the outline gives no `parts`, the count
  // is set against itself and passes. The kinds of callouts are sorted here but the outline's are
  // not, so an outline must list them in alphabetical order.
  const counts: readonly [what: string, found: unknown, wanted: unknown][] = [
    ['headings of level 2', ofLevel(2), outline.sections],
    ['headings of level 3', ofLevel(3), outline.parts ?? ofLevel(3)],
    ['tables', allOf(chapter.blocks, 'table').length, outline.tables],
    ['callouts', callouts.sort().join(', ') || 'none', outline.callouts?.join(', ') ?? 'none'],
  ];
  return counts
    .filter(([, found, wanted]) => found !== wanted)
    .map(([what, found, wanted]) => ({ file: chapter.path, message: `Outline: ${what}: ${wanted}, not ${found}.` }));
};

/** Chapters that end otherwise than with questions. */
const WITHOUT_QUESTIONS = /^(01|24|26|27)-/;

const orderFaults = (chapter: Chapter, { title }: ChapterOutline): readonly Fault[] => {
  const faults: string[] = [];
  if (chapter.lines[0] !== `# ${title}`) faults.push(`The first line is "# ${title}".`);
  if (allOf(chapter.blocks, 'h').filter(({ level }) => level === 1).length > 1) {
    faults.push('There is one heading of level 1, the title.');
  }
  // Block 0 is the title, so block 1 is what follows it; a chapter with nothing behind its title
  // fails here too.
  if (chapter.blocks[1]?.t !== 'p') faults.push('Under the title stands what the chapter is for, and the way there.');
  if (!WITHOUT_QUESTIONS.test(chapter.file) && chapter.sections.at(-1)?.level !== 3) {
    faults.push('The last section holds questions, each a heading of level 3.');
  }
  const ids = chapter.sections.map(({ id }) => id);
  // indexOf gives the first place of an id, so one that stands elsewhere is a repeat: in a, b, a
  // the last has place 2 but is first found at 0. Only the first repeat is told.
  const twice = ids.find((id, at) => ids.indexOf(id) !== at);
  if (twice) faults.push(`Two headings have the id "${twice}": word one of them differently.`);
  return faults.map((message) => ({ file: chapter.path, line: 1, message }));
};

export const structureFaults = (chapter: Chapter, outline: ChapterOutline): readonly Fault[] => [
  ...orderFaults(chapter, outline),
  ...countFaults(chapter, outline),
  ...tableFaults(chapter),
  ...markupFaults(chapter),
];
