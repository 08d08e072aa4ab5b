/**
 * Reads a card theme in a page that shows it. Whatever the host has checked is checked again: a value that is not exactly
 * what it should be is null, and the page's own look shows in its place.
 */
const FONT = /^[\p{L}\p{N}][\p{L}\p{N} ._-]{0,79}$/u;

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/** Gives the theme's parts by name; one that is missing is empty. */
export const themeParts = (theme: unknown) => {
  const given = isRecord(theme) ? theme : {};
  return (name: string): Record<string, unknown> => {
    const part = given[name];
    return isRecord(part) ? part : {};
  };
};

export const colour = (value: unknown): string | null =>
  typeof value === 'string' && /^#[0-9a-f]{6}$/i.test(value) ? value.toLowerCase() : null;

export const between = (value: unknown, least: number, most: number): number | null =>
  typeof value === 'number' && value >= least && value <= most ? value : null;

export const opacity = (value: unknown): number | null => between(value, 0, 1);

export const font = (value: unknown): string | null => {
  const name = typeof value === 'string' ? value.trim() : '';
  return FONT.test(name) ? `"${name}", Arial, sans-serif` : null;
};
