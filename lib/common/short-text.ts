/** A text from a form as it may be stored: without blanks around it, at most so long, and never ending in half a character. */
export const shortText = (value: unknown, length: number): string =>
  String(value ?? '')
    .trim()
    .slice(0, length)
    .replace(/[\ud800-\udbff]$/, '');
