import { clamp, parseColor, textOf } from './colours.ts';
import type { Range } from './ranges.ts';

/**
 * One value of a theme: how it reads input from outside, what stands there otherwise, and what the host calls it.
 * `read` answers undefined for a value it refuses.
 */
export interface Field<Value> {
  readonly name: string;
  readonly standard: Value;
  read(value: unknown): Value | undefined;
}

export const colour = (standard: string, name: string): Field<string> => ({
  name,
  standard,
  read: (value) => parseColor(value) ?? undefined,
});

/** A number kept within its range; a text that reads wholly as a number counts as one. */
export const number = ([least, most]: Range, standard: number, name: string): Field<number> => ({
  name,
  standard,
  read: (value) => {
    const given = typeof value === 'string' && value.trim() ? Number(value) : value;
    return typeof given === 'number' && Number.isFinite(given) ? clamp(given, least, most) : undefined;
  },
});

/** How much of a colour or a picture is seen. */
export const opacity = (standard: number, name: string): Field<number> => number([0, 1], standard, name);

export const flag = (standard: boolean, name: string): Field<boolean> => ({
  name,
  standard,
  read: (value) => (typeof value === 'boolean' ? value : undefined),
});

export const choice = <const Options extends readonly string[]>(
  options: Options,
  standard: Options[number],
  name: string,
): Field<Options[number]> => ({ name, standard, read: (value) => options.find((option) => option === value) });

/** A picture field holds the name of its one slot, or nothing; the picture itself is kept elsewhere. */
export const picture = <const Slot extends string>(slot: Slot, name: string): Field<Slot | null> => ({
  name,
  standard: null,
  read: (value) => (value === slot ? slot : undefined),
});

/**
 * A font's name as a style sheet may carry it: no quote, comma, semicolon, brace or slash passes, so it cannot end its own
 * declaration. Anything else is the empty text.
 */
export const safeFontFamily = (value: unknown): string => {
  const name = textOf(value).trim().replace(/\s+/g, ' ');
  return /^[\p{L}\p{N}][\p{L}\p{N} ._-]{0,79}$/u.test(name) ? name : '';
};

export const fontFamily = (name: string): Field<string> => ({
  name,
  standard: '',
  read: (value) => (value === '' ? '' : safeFontFamily(value) || undefined),
});

/** Control characters made spaces, trimmed, and no longer than `most` UTF-16 units, with no half character at the end. */
export const cleanText = (text: string, most: number): string =>
  text
    .replace(/\p{Cc}/gu, ' ')
    .trim()
    .slice(0, most)
    .replace(/[\uD800-\uDBFF]$/, '')
    .trimEnd();

export const text = (most: number, standard: string, name: string): Field<string> => ({
  name,
  standard,
  read: (value) => (typeof value === 'string' ? cleanText(value, most) : undefined),
});

// biome-ignore lint/suspicious/noExplicitAny: a field of any kind
export type Part = Readonly<Record<string, Field<any>>>;
export type Half = Readonly<Record<string, Part>>;

export type ValuesOf<H extends Half> = {
  -readonly [P in keyof H]: { -readonly [K in keyof H[P]]: H[P][K] extends Field<infer Value> ? Value : never };
};

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Reads one value; a refused one becomes the field's own, and its name joins the problems once. */
export const readField = <Value>(field: Field<Value>, value: unknown, problems: string[]): Value => {
  if (value === undefined || value === null) return field.standard;
  const read = field.read(value);
  if (read !== undefined) return read;
  if (!problems.includes(field.name)) problems.push(field.name);
  return field.standard;
};

const mapHalf = <H extends Half>(half: H, read: (field: Field<unknown>, part: string, key: string) => unknown) =>
  Object.fromEntries(
    Object.entries(half).map(([part, fields]) => [
      part,
      Object.fromEntries(Object.entries(fields).map(([key, field]) => [key, read(field, part, key)])),
    ]),
  ) as ValuesOf<H>;

/** Builds a new half from the table alone: no key that it lacks is copied. */
export const readHalf = <H extends Half>(half: H, input: unknown, problems: string[]): ValuesOf<H> => {
  const given = isRecord(input) ? input : {};
  return mapHalf(half, (field, part, key) => {
    const values = given[part];
    return readField(field, isRecord(values) ? values[key] : undefined, problems);
  });
};

export const standardHalf = <H extends Half>(half: H): ValuesOf<H> => mapHalf(half, (field) => field.standard);
