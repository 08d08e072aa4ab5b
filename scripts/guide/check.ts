/*
 * Holds one chapter against its outline, the other chapters, the application and the ties, and
 * joins what the five checks find into one list, check after check.
 */
import type { Application } from './application.ts';
import type { Chapter, Fault } from './chapter.ts';
import { figureFaults } from './figures.ts';
import { formFaults } from './forms.ts';
import { wordFaults } from './labels.ts';
import { linksFaults } from './links.ts';
import { OUTLINE } from './outline.ts';
import { structureFaults } from './structure.ts';
import type { Tie } from './ties.ts';

/** What a chapter is held against. */
export interface Truth {
  /** All that are there: links lead to them. */
  readonly chapters: readonly Chapter[];
  readonly application: Application;
  readonly ties: readonly Tie[];
  /** Where the ties stand. */
  readonly tiesFile: string;
}

export const chapterFaults = (chapter: Chapter, { chapters, application, ties, tiesFile }: Truth): readonly Fault[] => {
  // The key is the file's name without its ending, as "04-home".
  const outline = OUTLINE[chapter.name];
  // Structure and links cannot be judged without an outline, so this one fault stands in for all
  // checks.
  if (!outline) return [{ file: chapter.path, message: 'The outline has no such chapter.' }];
  return [
    ...structureFaults(chapter, outline),
    ...formFaults(chapter),
    ...linksFaults(chapter, outline, chapters),
    ...wordFaults(chapter, application),
    ...figureFaults(chapter, ties, tiesFile),
  ];
};
