import { chapterByFile, fileNameOf, findAnchorChapter, type GuideChapter } from './chapters.ts';

export interface GuidePlace {
  readonly chapter: GuideChapter;
  /** None is the chapter's top. */
  readonly sectionId?: string;
}

export const isWebAddress = (href: string): boolean => /^https?:\/\//.test(href);

/** Where a link in the chapter that is shown leads; nowhere when the guide has no such place. */
export const placeOfLink = (
  chapters: readonly GuideChapter[],
  href: string,
  shown: GuideChapter,
): GuidePlace | undefined => {
  const [path = '', anchor = ''] = href.split('#');
  const named = path.endsWith('.md');
  const chapter = named ? chapterByFile(chapters, fileNameOf(path)) : findAnchorChapter(chapters, anchor, shown);
  if (!chapter) return undefined;
  return chapter.sections.some(({ id }) => id === anchor) ? { chapter, sectionId: anchor } : { chapter };
};
