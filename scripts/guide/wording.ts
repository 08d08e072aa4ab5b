/** Words of the guide against texts of the application. */
import { GAP } from './readings.ts';

/** The picture before a button's name. */
const PICTURE = /^\p{Emoji}\uFE0F /u;

/** A guide leaves out the stop at a message's end when its own sentence goes on, or all three of them. */
const plain = (text: string): string => text.replaceAll(/\s+/g, ' ').trim().replace(PICTURE, '').replace(/\.+$/, '');

/** A message may be quoted by whole sentences. */
const sentenceRuns = (text: string): readonly string[] => {
  const sentences = text.split(/(?<=[.!?…]["']?)\s+/);
  return sentences.flatMap((_, from) =>
    sentences.slice(from).map((_, more) => sentences.slice(from, from + more + 1).join(' ')),
  );
};

export const escaped = (text: string): string => text.replaceAll(/[.*+?^${}()|[\]\\]/g, '\\$&');

const lettersIn = (text: string): number => text.match(/\p{L}/gu)?.length ?? 0;

const WORD = /\p{L}{3}/u;

/** What takes the place of a gap must not be the better part of the words. */
const LEAST_SHARE = 0.3;

const CAPITAL = /^[^\p{L}]*\p{Lu}/u;
const LEAST_LIKENESS = 0.4;

const pairsOf = (text: string): ReadonlySet<string> => {
  const letters = text.toLowerCase();
  return new Set(Array.from({ length: letters.length - 1 }, (_, at) => letters.slice(at, at + 2)));
};

const likeness = (a: ReadonlySet<string>, b: ReadonlySet<string>): number =>
  (2 * a.intersection(b).size) / (a.size + b.size);

export interface Wording {
  readonly isLabel: (words: string) => boolean;
  readonly isMessage: (words: string) => boolean;
  /** What comes closest to the words, the best first. */
  readonly nearest: (words: string) => readonly string[];
}

export const wordingOf = (texts: Iterable<string>): Wording => {
  const whole = new Set<string>();
  const gapped = new Set<string>();
  for (const text of texts) {
    for (const run of sentenceRuns(plain(text)).map(plain)) {
      if (!run.includes(GAP)) whole.add(run);
      else if (WORD.test(run)) gapped.add(run);
    }
  }

  /** What stands in the gaps of the first text that fits the words. */
  const fillingsOf = (words: string, allowed: (filling: string) => boolean): boolean =>
    Array.from(gapped).some((text) => {
      const parts = text.split(/\0+/);
      if (!parts.every((part) => words.includes(part))) return false;
      if (lettersIn(text) < LEAST_SHARE * lettersIn(words)) return false;
      const fillings = new RegExp(`^${parts.map(escaped).join('(.+?)')}$`).exec(words)?.slice(1);
      return fillings?.every(allowed) ?? false;
    });

  return {
    isLabel: (words) =>
      whole.has(plain(words)) ||
      fillingsOf(plain(words), (filling) => whole.has(filling.trim()) || /^[\d.,]+$/.test(filling)),
    isMessage: (words) => whole.has(plain(words)) || fillingsOf(plain(words), () => true),
    nearest: (words) => {
      const wanted = pairsOf(words);
      return Array.from([...whole, ...gapped])
        .filter((text) => CAPITAL.test(text) === CAPITAL.test(words))
        .map((text) => ({ text, likeness: likeness(wanted, pairsOf(text)) }))
        .filter(({ likeness }) => likeness > LEAST_LIKENESS)
        .sort((a, b) => b.likeness - a.likeness)
        .slice(0, 3)
        .map(({ text }) => text.replaceAll(/\0+/g, '…'));
    },
  };
};
