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
  /** Its title and its text in one, so that a word is looked for once. */
  readonly folded: string;
  /** Where the text begins in it. */
  readonly body: number;
}

const entriesOf = (chapter: GuideChapter): readonly Entry[] =>
  [undefined, ...chapter.sections].map((section) => {
    const { title, text } = section ?? { title: chapter.title, text: chapter.intro };
    return { section, chapter, text, folded: foldSameLength(`${title}\n${text}`), body: title.length + 1 };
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

interface Found {
  readonly entry: Entry;
  readonly score: number;
  /** The first hit in the text. */
  readonly hit: number;
}

/** How well an entry fits; nothing unless every word is in its title or its text. */
const findIn = (entry: Entry, tokens: readonly string[]): Found | undefined => {
  let score = 0;
  let hit = Number.POSITIVE_INFINITY;
  for (const token of tokens) {
    const hits = wordStartHits(entry.folded, token);
    if (!hits.length) return undefined;
    const inText = hits.findIndex((at) => at >= entry.body);
    if (inText !== 0) score += TITLE_SCORE;
    if (inText < 0) continue;
    score += hits.length - inText;
    hit = Math.min(hit, (hits[inText] ?? 0) - entry.body);
  }
  return { entry, score, hit: Number.isFinite(hit) ? hit : 0 };
};

/** Makes the search over the chapters. What it looks through is prepared by the first question. */
export const buildGuideSearch = (chapters: readonly GuideChapter[]): GuideSearch => {
  let entries: readonly Entry[] | undefined;
  return (query, limit = MOST_RESULTS) => {
    const tokens = queryTokens(query);
    if (!tokens.length) return [];
    entries ??= chapters.flatMap(entriesOf);
    return entries
      .map((entry) => findIn(entry, tokens))
      .filter((found) => found !== undefined)
      .sort((a, b) => b.score - a.score)
      .slice(0, limit)
      .map(({ entry: { section, chapter, text }, score, hit }) => ({
        section,
        chapter,
        snippet: snippetOf(text, hit),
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
