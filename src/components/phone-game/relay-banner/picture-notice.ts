/*
 * Turns the host's report of pictures that phones are not shown into a notice: its text, and
 * whether sending again is possible or under way. A report first passes through missingPictures,
 * which drops malformed names and settles overlaps between the two lists; pictureNoticeText then
 * builds its paragraphs from that. isCoveredBy compares two such results, so that a notice put
 * away earlier can be told from one that names something new. Nothing is stored here.
 */
import type { PictureProblem } from '../../../../lib/common/relay/host-status.ts';

/** Pictures that players are not shown, by the host's words for them. */
export interface MissingPictures {
  readonly refused: readonly string[];
  readonly notSent: readonly string[];
}

/**
 * Takes a value of unknown shape: what is no array gives an empty list, and entries that are not
 * strings of 1 to 40 characters are dropped without an error.
 */
const namesIn = (list: unknown): string[] =>
  Array.isArray(list)
    ? list.filter((name): name is string => typeof name === 'string' && name.length >= 1 && name.length <= 40)
    : [];

/** One that is in both lists counts as refused. */
export const missingPictures = (problem: Partial<Record<keyof MissingPictures, unknown>> | null): MissingPictures => {
  const refused = namesIn(problem?.refused);
  return { refused, notSent: namesIn(problem?.notSent).filter((name) => !refused.includes(name)) };
};

/**
 * The lists are compared kind by kind, so a picture that moves from notSent to refused is news
 * again. The length test is needed because every() passes on empty lists.
 */
export const isCoveredBy = (hidden: MissingPictures | null, present: MissingPictures): boolean =>
  hidden !== null &&
  present.refused.length + present.notSent.length > 0 &&
  present.refused.every((name) => hidden.refused.includes(name)) &&
  present.notSent.every((name) => hidden.notSent.includes(name));

/**
 * Three names give "A, B and C", two give "A and B", one stands alone.
 */
const listed = (names: readonly string[]) =>
  names.length > 1 ? `${names.slice(0, -1).join(', ')} and ${names.at(-1)}` : names.join('');

export interface PictureNotice {
  readonly text: string;
  readonly canRetry: boolean;
  readonly trying: boolean;
}

/** What the host is told of pictures that phones are not shown, and what to do; null when all is well. */
export const pictureNoticeText = (problem: PictureProblem | null): PictureNotice | null => {
  const { refused, notSent } = missingPictures(problem);
  const all = [...refused, ...notSent];
  if (all.length === 0) return null;
  const both = refused.length > 0 && notSent.length > 0;
  // With both kinds present, each paragraph must name its own pictures. With one kind, the opening
  // sentence has just named them, so a pronoun will do.
  const mention = (names: readonly string[]) => (both ? `the ${listed(names)}` : names.length > 1 ? 'them' : 'it');
  const trying = notSent.length > 0 && problem?.trying === true;

  const paragraphs = [
    `The game is running normally, but the ${listed(all)} ${all.length > 1 ? 'are' : 'is'} not showing on players' phones.`,
  ];
  if (refused.length > 0) {
    paragraphs.push(
      `The game service would not take ${mention(refused)}. Choose a different picture on the Card Themes page, or carry on without.`,
    );
  }
  if (notSent.length > 0) {
    paragraphs.push(
      trying
        ? `Sending ${mention(notSent)} again. This notice goes when ${notSent.length > 1 ? 'they have' : 'it has'} arrived.`
        : `The internet connection here was too slow to send ${mention(notSent)}. Try again when the connection is better, or carry on without.`,
    );
  }
  return { text: paragraphs.join('\n\n'), canRetry: notSent.length > 0, trying };
};
