const LONGEST = 128;

/** Which phone this is, as far as it says so. */
export const deviceIdOf = (value: unknown): string | null =>
  (typeof value === 'string' && value.slice(0, LONGEST)) || null;
