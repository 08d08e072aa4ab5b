/** How the search takes words: without case and accents, from where they begin. */
const MARKS = /[\u0300-\u036f]/g;

export const foldText = (text: string): string => text.toLowerCase().normalize('NFKD').replaceAll(MARKS, '');

const foldCharacter = (character: string): string => {
  const folded = foldText(character);
  return folded.length === character.length
    ? folded
    : character.toLowerCase().slice(0, character.length).padEnd(character.length);
};

/** Folds each letter in its place, so that what is found stands at the same place in the text itself. */
export const foldSameLength = (text: string): string => text.replaceAll(/\P{ASCII}/gu, foldCharacter).toLowerCase();

export const queryTokens = (query: string): readonly string[] =>
  foldText(query)
    .split(/\s+/)
    .filter((token) => token.length > 1);

const ENDS_IN_WORD = /[\p{L}\p{N}]$/u;

const isWordStart = (text: string, at: number): boolean =>
  text[at - 1] === ' ' || !ENDS_IN_WORD.test(text.slice(Math.max(0, at - 2), at));

/** Where a word begins with the token. */
export const wordStartHits = (folded: string, token: string): readonly number[] => {
  const hits: number[] = [];
  for (let at = folded.indexOf(token); at >= 0; at = folded.indexOf(token, at + 1)) {
    if (isWordStart(folded, at)) hits.push(at);
  }
  return hits;
};
