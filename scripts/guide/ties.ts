/** How a chapter's figures are held by what they come from. */
import type { Figure } from './constants.ts';

export interface Tie {
  /** The words before, between and behind the figures. */
  readonly words: readonly string[];
  /** None where the figures are nobody's. */
  readonly figures: readonly Figure[];
}

/** Words of a chapter with the application's own figures in them: says`the ${GAMES_SHOWN} most recent games`. */
export const says = (words: readonly string[], ...figures: readonly Figure[]): Tie => ({ words, figures });

/** Words of a chapter whose figures the application knows nothing of: example`card 117`. */
export const example = (words: readonly string[]): Tie => ({ words, figures: [] });

/** A switch as a chapter names where it starts. */
export const onOff = (figure: Figure): string => (figure ? 'On' : 'Off');

export const NUMBER_WORDS =
  'zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen sixteen seventeen eighteen nineteen twenty'.split(
    ' ',
  );

/** The figure as a chapter may write it. */
export const waysToWrite = (figure: Figure): readonly string[] => {
  if (typeof figure === 'string') return [figure];
  const word = NUMBER_WORDS[figure];
  return [
    figure.toLocaleString('en-US'),
    String(figure),
    ...(word ? [word, word.replace(/^./, (first) => first.toUpperCase())] : []),
  ];
};
