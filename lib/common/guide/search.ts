import type { GuideChapter, GuideSection } from './chapters.ts';
import { foldSameLength, queryTokens, wordStartHits } from './words.ts';

export interface GuideSearchResult {
  /** None when the chapter's introduction was found. */
  readonly section: GuideSection | undefined;
  readonly chapter: GuideChapter;
  readonly snippet: string;
  readonly score: number;
}

export interface HitRun {
  readonly text: string;
  readonly hit: boolean;
}

export type GuideSearch = (query: string, limit?: number) => readonly GuideSearchResult[];

const MOST_RESULTS = 40;
const TITLE_SCORE = 10;
const SNIPPET_LENGTH = 180;
const BEFORE_HIT = 60;

interface Entry {
  readonly section: GuideSection | undefined;
  readonly chapter: GuideChapter;
  readonly text: string;
  readonly title: string;
  readonly body: string;
}

const entriesOf = (chapter: GuideChapter): readonly Entry[] =>
  [undefined, ...chapter.sections].map((section) => {
    const { title, text } = section ?? { title: chapter.title, text: chapter.intro };
    return { section, chapter, text, title: foldSameLength(title), body: foldSameLength(text) };
  });

/** The text around a hit, from the beginning of a word. */
const snippetOf = (text: string, hit: number): string => {
  let start = Math.max(0, hit - BEFORE_HIT);
  if (start > 0) {
    const blank = text.indexOf(' ', start);
    if (blank >= 0 && blank < hit) start = blank + 1;
  }
  const end = start + SNIPPET_LENGTH;
  return `${start > 0 ? '… ' : ''}${text.slice(start, end).trim()}${text.length > end ? ' …' : ''}`;
};

/** How well an entry fits, and where its first hit is; nothing unless every word is in its title or its text. */
const findIn = ({ title, body }: Entry, tokens: readonly string[]) => {
  let score = 0;
  let firstHit = Number.POSITIVE_INFINITY;
  for (const token of tokens) {
    const hits = wordStartHits(body, token);
    const found = hits.length + (wordStartHits(title, token).length ? TITLE_SCORE : 0);
    if (!found) return undefined;
    score += found;
    firstHit = Math.min(firstHit, hits[0] ?? firstHit);
  }
  return { score, firstHit: Number.isFinite(firstHit) ? firstHit : 0 };
};

/** Makes the search over the chapters. What it looks through is prepared by the first question. */
export const buildGuideSearch = (chapters: readonly GuideChapter[]): GuideSearch => {
  let entries: readonly Entry[] | undefined;
  return (query, limit = MOST_RESULTS) => {
    const tokens = queryTokens(query);
    if (!tokens.length) return [];
    entries ??= chapters.flatMap(entriesOf);
    return entries
      .flatMap((entry) => {
        const found = findIn(entry, tokens);
        return found ? [{ entry, ...found }] : [];
      })
      .sort((a, b) => b.score - a.score)
      .slice(0, limit)
      .map(({ entry: { section, chapter, text }, score, firstHit }) => ({
        section,
        chapter,
        snippet: snippetOf(text, firstHit),
        score,
      }));
  };
};

/** The text in runs, with the words of the query marked. */
export const highlightHits = (text: string, query: string): readonly HitRun[] => {
  const folded = foldSameLength(text);
  const spans = queryTokens(query)
    .flatMap((token) => wordStartHits(folded, token).map((start) => ({ start, end: start + token.length })))
    .sort((a, b) => a.start - b.start);
  const runs: HitRun[] = [];
  let done = 0;
  const add = (end: number, hit: boolean) => {
    if (end <= done) return;
    const last = runs.at(-1);
    if (last?.hit === hit) runs[runs.length - 1] = { hit, text: last.text + text.slice(done, end) };
    else runs.push({ hit, text: text.slice(done, end) });
    done = end;
  };
  for (const { start, end } of spans) {
    add(start, false);
    add(end, true);
  }
  add(text.length, false);
  return runs;
};
