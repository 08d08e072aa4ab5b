/*
 * Watches the headings of the article with an IntersectionObserver and returns the id of the
 * latest one seen, for the chapter it was seen in.
 */
import { type RefObject, useEffect, useState } from 'react';
import type { GuideChapter } from '../../../lib/common/guide/chapters.ts';

/** The section that is being read: the last heading that came into the upper part of the article. */
export const useCurrentSection = (article: RefObject<HTMLElement | null>, chapter: GuideChapter) => {
  const [seen, setSeen] = useState<{ chapter: GuideChapter; id: string } | null>(null);

  useEffect(() => {
    if (!article.current) return;
    const watcher = new IntersectionObserver(
      (entries) => {
        // The bottom margin of -70% leaves the top 30% as the zone: 300 px of a 1000 px article.
        const [highest] = entries
          .filter(({ isIntersecting }) => isIntersecting)
          .sort((a, b) => a.boundingClientRect.top - b.boundingClientRect.top);
        // With no heading entering, the last one stays, as its section is still being read.
        if (highest) setSeen({ chapter, id: highest.target.id });
      },
      { root: article.current, rootMargin: '0px 0px -70% 0px' },
    );
    for (const heading of article.current.querySelectorAll('h2[id], h3[id]')) watcher.observe(heading);
    return () => watcher.disconnect();
  }, [article, chapter]);

  return seen?.chapter === chapter ? seen?.id : undefined;
};
