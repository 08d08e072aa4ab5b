import { basename } from 'node:path';

/** Whether a file name names a file only, not a way to one. */
export const isPlainName = (name: string): boolean => name === basename(name) && name !== '.' && name !== '..';

/** A file name as a page or a file from elsewhere may send it. */
export const isFilledText = (value: unknown): value is string => typeof value === 'string' && value.trim() !== '';
