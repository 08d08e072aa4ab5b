/** What the assistant of the sandbox knows: the user guide of this very version. */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { GuideBlock } from '../../lib/common/guide/blocks.ts';
import { buildGuideIndex, type GuideChapter, type GuideSection } from '../../lib/common/guide/chapters.ts';
import { buildGuideSearch, type GuideSearch, type GuideSearchResult } from '../../lib/common/guide/search.ts';

const FOLDER = join(import.meta.dirname, '../../docs/user-guide');

let search: GuideSearch | undefined;

const openGuide = (): GuideSearch => {
  const texts = readdirSync(FOLDER).map((file) => [file, readFileSync(join(FOLDER, file), 'utf8')]);
  return buildGuideSearch(buildGuideIndex(Object.fromEntries(texts)));
};

/** They stand in every question. */
const EMPTY_WORDS = new Set(
  'about and app are can does for from have how mean not that the this what when where which why will with you'.split(
    ' ',
  ),
);

/** Words by their beginnings, so that "printing" finds "print". */
const wordsOf = (question: string): ReadonlySet<string> =>
  new Set(
    (question.toLowerCase().match(/\p{L}{3,}/gu) ?? [])
      .filter((word) => !EMPTY_WORDS.has(word))
      .map((word) => word.slice(0, 5)),
  );

/** What stands under the heading itself; without one, what the chapter begins with. */
const blocksOf = ({ blocks }: GuideChapter, section: GuideSection | undefined): readonly GuideBlock[] => {
  const start = section ? blocks.findIndex((block) => block.t === 'h' && block.id === section.id) : 0;
  const end = blocks.findIndex((block, at) => at > start && block.t === 'h');
  return blocks.slice(start + 1, end < 0 ? undefined : end);
};

/** Of the question's words, how many a section must have. */
const LEAST_SHARE = 0.5;
const IN_TITLE = 2;

/** A word that few sections have says more than one that all have, and more in a heading, the more so in a short one. */
const weigh = ({ section, chapter }: GuideSearchResult, word: string, sections: number): number => {
  const title = wordsOf(section?.title ?? chapter.title);
  return (1 + (title.has(word) ? IN_TITLE / title.size : 0)) / Math.log(2 + sections);
};

export interface Answer {
  readonly title: string;
  readonly blocks: readonly GuideBlock[];
}

/** The section that has most of the question's words. */
export const bestSection = (question: string): Answer | undefined => {
  search ??= openGuide();
  const words = Array.from(wordsOf(question));
  const found = new Map<GuideSection | GuideChapter, Answer & { words: number; weight: number }>();
  for (const word of words) {
    const results = search(word, Number.POSITIVE_INFINITY);
    for (const result of results) {
      const { section, chapter } = result;
      const before = found.get(section ?? chapter);
      found.set(section ?? chapter, {
        title: section?.title ?? chapter.title,
        blocks: blocksOf(chapter, section),
        words: (before?.words ?? 0) + 1,
        weight: (before?.weight ?? 0) + weigh(result, word, results.length),
      });
    }
  }
  return Array.from(found.values())
    .filter((answer) => answer.blocks.length && answer.words >= LEAST_SHARE * words.length)
    .sort((a, b) => b.weight - a.weight)[0];
};
