import { type RefObject, useCallback, useEffect } from 'react';
import { useLocation, useNavigate } from 'react-router';
import type { GuideChapter } from '../../../lib/common/guide/chapters.ts';
import { GUIDE_CHAPTERS } from './guide.ts';

const FLASH = 'guide-flash';
const FLASH_TIME = 1500;

/** Lights a heading up for a moment, again and again if it must be. */
const flash = (heading: HTMLElement) => {
  heading.classList.remove(FLASH);
  heading.getBoundingClientRect();
  heading.classList.add(FLASH);
  setTimeout(() => heading.classList.remove(FLASH), FLASH_TIME);
};

/** Brings a section to the top of the article, or else the article's own top, and reading by keys begins there. */
const scrollToSection = (article: HTMLElement, id: string | null) => {
  const section = id ? article.querySelector<HTMLElement>(`#${CSS.escape(id)}`) : null;
  if (section) {
    section.scrollIntoView({ block: 'start' });
    flash(section);
  } else {
    article.scrollTo({ top: 0 });
  }
  (section ?? article.querySelector('h1'))?.focus({ preventScroll: true });
};

/** The chapter that the console's location names, and the way to another place in the guide. */
export const useGuidePlace = (article: RefObject<HTMLElement | null>, first: GuideChapter) => {
  const { search, key } = useLocation();
  const navigate = useNavigate();
  const parameters = new URLSearchParams(search);
  const section = parameters.get('s');
  const chapter = GUIDE_CHAPTERS.find(({ id }) => id === parameters.get('c')) ?? first;

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key is new when the host goes to the same place again
  useEffect(() => {
    if (article.current) scrollToSection(article.current, section);
  }, [article, key, section]);

  const open = useCallback(
    (chapterId: string, sectionId?: string) => {
      const place = new URLSearchParams({ c: chapterId, ...(sectionId && { s: sectionId }) });
      navigate({ search: `${place}` }, { replace: true });
    },
    [navigate],
  );
  return { chapter, open };
};
