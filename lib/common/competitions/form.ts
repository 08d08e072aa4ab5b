/** What the forms of competitions and badges have in common. */

/** Something as a form gives it. */
export type FormInput<Fields> = { readonly [Field in keyof Fields]?: unknown };

export const oneOf = <const Choice extends string>(
  choices: readonly Choice[],
  value: unknown,
  otherwise: NoInfer<Choice>,
): Choice => choices.find((choice) => choice === value) ?? otherwise;

/** The venue that a scope names; refuses a single venue that is not named. */
export const venueOf = (scope: 'venue' | 'all_venues', venueId: unknown): string | null => {
  if (scope === 'all_venues') return null;
  if (!venueId) throw new Error('Choose a venue, or set the scope to all venues');
  return String(venueId);
};
