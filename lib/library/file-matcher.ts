/** Finds the file that a missing song was renamed to, among the files that belong to no song. */
import { extname } from 'node:path';
import { nameKey } from '../common/library/name-key.ts';
import { parseMediaFilename } from './filename-parser.ts';

export interface FileMatch {
  /** One of the candidates, or null when none is close. */
  filename: string | null;
  /** Up to 1, which stands for the very same name. */
  score: number;
  reason: string | null;
  /** 'auto' can be relinked at once; 'confirm' is close enough to ask about. */
  tier: 'auto' | 'confirm' | 'none';
}

/** What copying a file, or downloading it again, adds: "[1]", "(2)", "- Copy", "copy 2". */
const COPY_MARK_RE = /(?:\s*\[\d{1,2}\]|\s*\(\d{1,2}\)|\s*(?:-\s*|\s)copy(?:\s*\(?\d{1,2}\)?)?)$/;
/** What pools append to a name: "128", "128 124", "128 bpm". */
const TEMPO_RE = /(?:\s+\d{2,3}){1,2}(?:\s*bpm)?$/;

const CLOSE_ENOUGH = 0.78;
const NO_MATCH: FileMatch = { filename: null, score: 0, reason: null, tier: 'none' };

interface NameParts {
  stem: string;
  extension: string;
  withoutCopyMark: string;
  withoutTempo: string;
  artist: string;
  title: string;
  numbers: string;
}

/** The bare words; a title of signs only, such as "???", keeps them. */
const words = (text: string | null) =>
  nameKey(text)
    .normalize('NFD')
    .replaceAll(/[\u0300-\u036f]/g, '')
    .replaceAll(/[^\p{L}\p{N}\p{M}]+/gu, ' ')
    .trim() || nameKey(text);

const takeApart = (filename: string): NameParts => {
  const key = nameKey(filename);
  const extension = extname(key);
  const stem = key.slice(0, key.length - extension.length).trim();
  const withoutCopyMark = stem.replace(COPY_MARK_RE, '');
  const { artist, title } = parseMediaFilename(filename);
  return {
    stem,
    extension,
    withoutCopyMark,
    withoutTempo: withoutCopyMark.replace(TEMPO_RE, ''),
    artist: words(artist),
    title: words(title),
    numbers: (title?.match(/\d+/g) ?? []).join(' '),
  };
};

/** How many letters must be changed, added or dropped to make one text of the other. */
const editDistance = (from: string, to: string): number => {
  let costs = Array.from({ length: to.length + 1 }, (_, index) => index);
  for (let i = 1; i <= from.length; i += 1) {
    const next = [i];
    for (let j = 1; j <= to.length; j += 1) {
      const changed = (costs[j - 1] ?? 0) + Number(from[i - 1] !== to[j - 1]);
      next.push(Math.min(changed, (costs[j] ?? 0) + 1, (next[j - 1] ?? 0) + 1));
    }
    costs = next;
  }
  return costs[to.length] ?? 0;
};

/** 1 for equal texts, 0 for any pair that has less than half in common. */
const likeness = (a: string, b: string): number => {
  if (a === b) return 1;
  const longer = Math.max(a.length, b.length);
  if (Math.abs(a.length - b.length) > longer / 2) return 0;
  const alike = 1 - editDistance(a, b) / longer;
  return alike < 0.5 ? 0 : alike;
};

const closeness = (missing: NameParts, candidate: NameParts): number => {
  // "Part 1" and "Part 2" differ by one letter, and are two songs.
  if (missing.numbers !== candidate.numbers) return 0;
  const title = likeness(missing.title, candidate.title);
  if (!title) return 0;
  if (!missing.artist || !candidate.artist) return title;
  const artist = likeness(missing.artist, candidate.artist);
  return artist && (2 * title + artist) / 3;
};

const compare = (missing: NameParts, candidate: NameParts): Omit<FileMatch, 'filename'> => {
  if (missing.extension === candidate.extension) {
    const copied = candidate.withoutCopyMark === missing.stem || missing.withoutCopyMark === candidate.stem;
    if (copied) return { score: 0.98, reason: 'the same name but for the mark of a copy', tier: 'auto' };
    if (candidate.withoutTempo === missing.stem) {
      return { score: 0.95, reason: 'the same name with its tempo added', tier: 'auto' };
    }
    if (missing.withoutTempo === candidate.stem) {
      return { score: 0.92, reason: 'the same name without the number at its end', tier: 'confirm' };
    }
  }
  const close = closeness(missing, candidate);
  return close < CLOSE_ENOUGH ? NO_MATCH : { score: close * 0.9, reason: 'a similar name', tier: 'confirm' };
};

/** Makes a `matchFilename` that takes each name apart once, however many songs it is asked about. */
export const filenameMatcher = () => {
  const known = new Map<string, NameParts>();
  const partsOf = (filename: string): NameParts => {
    const parts = known.get(filename) ?? takeApart(filename);
    known.set(filename, parts);
    return parts;
  };
  return (filename: string, candidates: readonly string[]): FileMatch => {
    const missing = partsOf(filename);
    let best = NO_MATCH;
    if (!missing.stem) return best;
    for (const candidate of candidates) {
      const match = compare(missing, partsOf(candidate));
      if (match.score > best.score) best = { ...match, filename: candidate };
    }
    return best;
  };
};
