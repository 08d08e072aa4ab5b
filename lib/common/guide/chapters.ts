/** The guide as a whole: its chapters in order, their sections, and where a link leads. */
import { type GuideBlock, parseGuideBlocks } from './blocks.ts';
import type { GuideInline } from './inline.ts';

export interface GuideSection {
  readonly id: string;
  readonly title: string;
  readonly level: 2 | 3;
  readonly chapterId: string;
  /** Up to the next heading, whatever its level. */
  readonly text: string;
}

export interface GuideChapter {
  readonly id: string;
  readonly file: string;
  readonly title: string;
  readonly blocks: readonly GuideBlock[];
  readonly sections: readonly GuideSection[];
  /** What stands before the first section. */
  readonly intro: string;
}

export const inlineText = (inlines: readonly GuideInline[]): string =>
  inlines.map((inline) => ('v' in inline ? inline.v : inlineText(inline.c))).join('');

export const blockText = (block: GuideBlock): string => {
  switch (block.t) {
    case 'h':
      return block.text;
    case 'p':
      return inlineText(block.c);
    case 'list':
      return block.items
        .flatMap(({ content, children }) => [inlineText(content), ...children.map(blockText)])
        .join(' ');
    case 'table':
      return [block.head, ...block.rows].flat().map(inlineText).join(' ');
    case 'callout':
      return block.blocks.map(blockText).join(' ');
  }
};

export const fileNameOf = (path: string): string => path.slice(path.lastIndexOf('/') + 1);

const readChapter = (path: string, text: string): GuideChapter => {
  const file = fileNameOf(path);
  const blocks = parseGuideBlocks(text);
  const heading = blocks.find((block) => block.t === 'h' && block.level === 1);
  const name = file.replace(/\.md$/, '');
  const { id, text: title } = heading?.t === 'h' ? heading : { id: name, text: name };
  let intro = '';
  const sections: { id: string; title: string; level: 2 | 3; chapterId: string; text: string }[] = [];
  for (const block of blocks) {
    const section = sections.at(-1);
    if (block.t === 'h' && block.level > 1) {
      sections.push({ id: block.id, title: block.text, level: block.level as 2 | 3, chapterId: id, text: '' });
    } else if (section) {
      section.text += ` ${blockText(block)}`;
    } else if (block !== heading) {
      intro += ` ${blockText(block)}`;
    }
  }
  return { id, file, title, blocks, sections, intro };
};

/** Reads the chapters from their texts by path. The number in a file's name is its place. */
export const buildGuideIndex = (texts: Readonly<Record<string, string>>): readonly GuideChapter[] =>
  Object.keys(texts)
    .sort()
    .map((path) => readChapter(path, texts[path] ?? ''));

export const chapterByFile = (chapters: readonly GuideChapter[], file: string): GuideChapter | undefined =>
  chapters.find((chapter) => chapter.file === file);

/** The chapter that has a heading of this id: the one that is shown before all others. */
export const findAnchorChapter = (
  chapters: readonly GuideChapter[],
  anchor: string,
  shown: GuideChapter,
): GuideChapter | undefined =>
  [shown, ...chapters].find(({ id, sections }) => id === anchor || sections.some((section) => section.id === anchor));
