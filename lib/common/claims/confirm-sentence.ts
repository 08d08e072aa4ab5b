/** Reads the numbers back to the player: only who holds the cards can spot a wrong digit, so each of them is named. */
export const confirmSentence = (numbers: readonly (number | string)[]): string => {
  const last = numbers.at(-1);
  if (last === undefined) return '';
  if (numbers.length === 1) return `You have entered card ${last}. Is this correct?`;
  return `You have entered cards ${numbers.slice(0, -1).join(', ')} and ${last}. Is this correct?`;
};
