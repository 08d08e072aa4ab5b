import { randomUUID } from 'node:crypto';
import type { HeldThemeFile, Themed, ThemeFileFinish } from '../../lib/common/themes/answers.ts';
import { importText, peekImport } from './theme-files.ts';
import { themed } from './themed.ts';

const MOST_HELD = 4;
const HELD_FOR_MS = 5 * 60_000;

/** Theme files between the two calls of their import, the oldest first. A page names one by its token, never by a path. */
const held = new Map<string, string>();

/** Reads a file's text and keeps it until a page has made its pictures small. */
export const holdThemeFile = (text: string): Themed<HeldThemeFile> =>
  themed(() => {
    const file = peekImport(text);
    const token = randomUUID();
    const [oldest] = held.keys();
    if (oldest !== undefined && held.size >= MOST_HELD) held.delete(oldest);
    held.set(token, text);
    setTimeout(() => held.delete(token), HELD_FOR_MS).unref();
    return { token, ...file };
  });

export const finishImport = ({ token, pictures, phonePictures }: ThemeFileFinish) =>
  themed(() => {
    const text = held.get(token);
    if (text === undefined) throw new Error('Choose the theme file again.');
    held.delete(token);
    return importText(text, pictures, phonePictures);
  });
