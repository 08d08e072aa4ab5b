/** Two forms of one name, in case or in how its accents are written, share one key. Macs write accents apart. */
export const nameKey = (name: string | null | undefined): string => (name ?? '').normalize('NFC').toLowerCase();
