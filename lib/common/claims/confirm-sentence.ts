/** Reads the numbers back to the player: only who holds the cards can spot a wrong digit, so each of them is named. */
export const confirmSentence = (numbers: readonly (number | string)[]): string => {
  if (numbers.length === 0) return '';
  if (numbers.length === 1) return `You have entered card ${numbers[0]}. Is this correct?`;
  const last = numbers[numbers.length - 1];
  return `You have entered cards ${numbers.slice(0, -1).join(', ')} and ${last}. Is this correct?`;
};
