/** What a single line of a chapter is. */
import { type GuideInline, parseGuideInline } from './inline.ts';

/**
 * The space after the marker is required, so a line that opens with "**bold**" is no item. The
 * second group is filled only for numbers.
 */
const ITEM = /^(\s*)(?:[-*]|(\d+)\.)\s+/;

export const isBlank = (line: string): boolean => !line.trim();
export const isListItem = (line: string): boolean => ITEM.test(line);
export const isOrderedItem = (line: string): boolean => ITEM.exec(line)?.[2] !== undefined;
export const withoutMarker = (line: string): string => line.replace(ITEM, '');
/**
 * Counts characters, so a tab weighs as much as one space.
 */
export const indentOf = (line: string): number => line.length - line.trimStart().length;
export const isTableLine = (line: string): boolean => line.trimStart().startsWith('|');

/** A "|" always ends a cell, in code too. */
export const tableCells = (line: string): readonly (readonly GuideInline[])[] =>
  line
    .trim()
    .replace(/^\|/, '')
    .replace(/\|$/, '')
    .split('|')
    .map((cell) => parseGuideInline(cell.trim()));
