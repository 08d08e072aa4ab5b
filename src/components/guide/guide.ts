/*
 * Takes in the numbered Markdown chapters as raw text at build time, and builds the shared chapter
 * index and its search once, when the module loads.
 */
import { buildGuideIndex } from '../../../lib/common/guide/chapters.ts';
import { buildGuideSearch } from '../../../lib/common/guide/search.ts';

const GUIDE_TEXTS = import.meta.glob<string>('../../../docs/user-guide/[0-9][0-9]-*.md', {
  query: '?raw',
  import: 'default',
  eager: true,
});

export const GUIDE_CHAPTERS = buildGuideIndex(GUIDE_TEXTS);

export const guideSearch = buildGuideSearch(GUIDE_CHAPTERS);
