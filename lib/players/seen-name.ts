/** Characters that take no room. A name of nothing else would be an empty place on every list. */
const SEEN = /[[\p{L}\p{N}\p{P}\p{S}]--[\p{Default_Ignorable_Code_Point}\u2800]]/v;

/**
 * The name that a player has typed, without marks for the direction of writing, which turn around what stands beside it; the
 * empty text when there is nothing to see in it.
 */
export const seenName = (typed: string): string => {
  const name = typed.replace(/\p{Bidi_Control}/gu, '').trim();
  return SEEN.test(name) ? name : '';
};
