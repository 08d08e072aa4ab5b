/**
 * The online theme library, as far as it is no request handler's. All that comes from it is somebody else's: it is read with
 * a limit while it arrives, and rebuilt field by field. No address is taken from its list.
 */
import type { LibraryTheme, ThemeLibraryList } from '../common/themes/library.ts';
import { AnswerTooLong, readCapped } from '../http/read-capped.ts';

/** The library did answer: what is wrong is its fault, not the connection's. */
export class LibraryAnswered extends Error {}

const SLUG = /^[a-z0-9]+(-[a-z0-9]+)*$/;
const VERSION = /^[0-9a-f]{1,40}$/;
const MAX_THEMES = 2000;
const MAX_CATEGORIES = 100;

type Entry = Readonly<Record<string, unknown>>;

const isEntry = (value: unknown): value is Entry =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const textOf = (value: unknown, most: number): string => (typeof value === 'string' ? value.slice(0, most) : '');

const textsOf = (value: unknown, count: number, most: number): string[] => {
  if (!Array.isArray(value)) return [];
  const texts = value.filter((text): text is string => typeof text === 'string' && text.trim() !== '');
  return [...new Set(texts.slice(0, count).map((text) => text.slice(0, most)))];
};

const isSide = (side: unknown) => typeof side === 'number' && side > 0 && side < 10_000;

const sizeOf = (value: unknown, otherwise: [number, number]): [number, number] =>
  Array.isArray(value) && value.length === 2 && value.every(isSide) ? [value[0], value[1]] : otherwise;

/** The records with a usable id and name; of two with one id the first. */
const named = (list: readonly unknown[], most: number, nameOf: (entry: Entry) => string) => {
  const found = new Map<string, { entry: Entry; id: string; name: string }>();
  for (const entry of list.slice(0, most)) {
    if (!isEntry(entry) || typeof entry.id !== 'string' || !SLUG.test(entry.id) || found.has(entry.id)) continue;
    const name = nameOf(entry);
    if (name.trim()) found.set(entry.id, { entry, id: entry.id, name });
  }
  return [...found.values()];
};

/** The library's list, rebuilt; what is no list of themes fails. */
export const cleanLibrary = (data: unknown): ThemeLibraryList => {
  if (!isEntry(data) || !Array.isArray(data.themes) || !Array.isArray(data.categories)) {
    throw new LibraryAnswered('The theme library sent something that is not a list of themes.');
  }
  const categories = named(data.categories, MAX_CATEGORIES, ({ name }) => textOf(name, 80));
  const known = new Set(categories.map(({ id }) => id));
  return {
    title: textOf(data.title, 120) || 'Card Theme Library',
    categories: categories.map(({ id, name }) => ({ id, name })),
    themes: named(data.themes, MAX_THEMES, ({ name }) => textOf(name, 120).trim()).map(({ entry, id, name }) => ({
      id,
      name,
      description: textOf(entry.description, 600),
      categories: textsOf(entry.categories, 20, 40).filter((category) => known.has(category)),
      tags: textsOf(entry.tags, 12, 40),
      keywords: textOf(entry.keywords, 600),
      v: typeof entry.v === 'string' && VERSION.test(entry.v) ? entry.v : '',
      paper: sizeOf(entry.paper, [3, 2]),
      phone: sizeOf(entry.phone, [9, 16]),
    })),
  };
};

const addressOf = (base: string, path: string, { v }: Pick<LibraryTheme, 'v'>) => `${base}${path}${v && `?v=${v}`}`;

export const themeFileUrl = (base: string, theme: Pick<LibraryTheme, 'id' | 'v'>): string => {
  if (!SLUG.test(theme.id)) throw new Error('That is not a theme in the library.');
  return addressOf(base, `files/${theme.id}.tavelotheme`, theme);
};

export const previewUrls = (base: string, theme: Pick<LibraryTheme, 'id' | 'v'>) => ({
  paper: addressOf(base, `previews/${theme.id}-paper.jpg`, theme),
  phone: addressOf(base, `previews/${theme.id}-phone.jpg`, theme),
});

const readAnswer = async (response: Response, most: number): Promise<Uint8Array> => {
  if (!response.ok) throw new LibraryAnswered(`the library answered ${response.status}`);
  if (Number(response.headers.get('Content-Length')) > most) throw new LibraryAnswered('the file is too large');
  if (!response.body) throw new LibraryAnswered('the library sent nothing');
  try {
    return await readCapped(response, most);
  } catch (error) {
    throw error instanceof AnswerTooLong ? new LibraryAnswered('the file is too large') : error;
  }
};

/** Downloads at most so many bytes in at most so much time, the whole of it. */
export const fetchCapped = async (
  fetchBytes: typeof fetch,
  address: string,
  most: number,
  timeoutMs: number,
): Promise<Uint8Array> => {
  const limit = new AbortController();
  const timer = setTimeout(() => limit.abort(), timeoutMs);
  try {
    // The library never redirects: a venue's sign-in page does, and means that there is no internet yet.
    const response = await fetchBytes(address, { cache: 'no-store', redirect: 'error', signal: limit.signal });
    return await readAnswer(response, most);
  } catch (error) {
    if (limit.signal.aborted) throw new Error('the library took too long to answer');
    throw error;
  } finally {
    clearTimeout(timer);
    // Whatever is still on its way is of no use to anyone.
    limit.abort();
  }
};
