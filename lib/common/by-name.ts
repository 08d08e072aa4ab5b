const names = new Intl.Collator(undefined, { sensitivity: 'base' });

/** Sorts a list for the host; case and accents make no difference. */
export const byName = (a: { readonly name: string }, b: { readonly name: string }): number =>
  names.compare(a.name, b.name);
