/** A chapter under check, and what is wrong with it. */
import { buildGuideIndex, type GuideChapter } from '../../lib/common/guide/chapters.ts';
import { type Passage, passagesOf } from './passages.ts';
import { escaped } from './wording.ts';

export interface Fault {
  /** Of the chapter, or of the list that is wrong about it. */
  readonly file: string;
  readonly line?: number | undefined;
  readonly message: string;
}

export interface Chapter extends GuideChapter {
  readonly path: string;
  /** The file's name without its ending. */
  readonly name: string;
  readonly lines: readonly string[];
  readonly passages: readonly Passage[];
  /** Tells what is wrong with words of the chapter, at every place where they stand. */
  readonly fault: (words: string, message: string) => readonly Fault[];
}

const squeezed = (text: string): string => text.replaceAll(/\s+/g, ' ').trim();

/** A line as it is read, without its marks. */
const bareLine = (line: string): string =>
  line
    .replace(/^[\s>]*(?:#{1,3}\s|[-*]\s|\d+\.\s)?/, '')
    .replaceAll(/\[([^\]]+)\]\([^)\s]+\)/g, '$1')
    .replaceAll(/[*`]/g, '')
    .replaceAll(/^\||\|\s*$/g, '');

/** The lines that the words begin on, counted from 1. */
const placesOf = (lines: readonly string[], words: string): readonly number[] => {
  const starts: number[] = [];
  let text = '';
  for (const line of lines) {
    starts.push(text.length);
    text += `${squeezed(bareLine(line))} `;
  }
  const wanted = new RegExp(`(?<![\\p{L}\\d])${escaped(squeezed(words))}(?![\\p{L}\\d])`, 'gu');
  const places = Array.from(text.matchAll(wanted), ({ index }) => starts.findLastIndex((start) => start <= index) + 1);
  return words ? Array.from(new Set(places)) : [];
};

export const readChapter = (path: string, text: string): Chapter => {
  const [chapter] = buildGuideIndex({ [path]: text }) as [GuideChapter];
  const lines = text.split(/\r\n?|\n/);
  return {
    ...chapter,
    path,
    name: chapter.file.replace(/\.md$/, ''),
    lines,
    passages: passagesOf(chapter.blocks),
    fault: (words, message) => {
      const places = placesOf(lines, words);
      return places.length ? places.map((line) => ({ file: path, line, message })) : [{ file: path, message }];
    },
  };
};
