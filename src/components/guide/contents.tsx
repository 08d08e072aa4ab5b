/*
 * Draws the guide's chapters as a numbered list of buttons and unfolds the sections of the chapter
 * that is open. It keeps no state: the parent says what is open, a click reports the wish through
 * onOpen, and the new props move the mark. An effect then scrolls the marked entries into view.
 */
import clsx from 'clsx';
import { useEffect, useRef } from 'react';
import type { GuideChapter } from '../../../lib/common/guide/chapters.ts';
import { GUIDE_CHAPTERS } from './guide.ts';

const entry = 'w-full rounded-control text-left hover:bg-raised focus-visible:-outline-offset-3';

/** The chapters in order, and under the one that is open its sections. */
export const Contents = ({
  chapter: shown,
  sectionId,
  onOpen,
}: {
  /**
   * Compared by identity, so it must be one of the objects in GUIDE_CHAPTERS; an equal copy would
   * leave no chapter marked or unfolded.
   */
  chapter: GuideChapter;
  /**
   * When undefined, only the chapter carries the mark.
   */
  sectionId: string | undefined;
  onOpen: (chapterId: string, sectionId?: string) => void;
}) => {
  const list = useRef<HTMLOListElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: they are what moves the mark
  useEffect(() => {
    // Finds up to two entries, the chapter first and then its section, so where both do not fit
    // the section has the last word. With 'nearest', an entry already in full view does not move.
    const marked = list.current?.querySelectorAll('[aria-current]');
    for (const element of marked ?? []) element.scrollIntoView({ block: 'nearest' });
  }, [shown, sectionId]);

  return (
    <ol ref={list} className="flex flex-col gap-0.5">
      {GUIDE_CHAPTERS.map((chapter, index) => (
        <li key={chapter.id}>
          <button
            type="button"
            aria-current={chapter === shown ? 'page' : undefined}
            onClick={() => onOpen(chapter.id)}
            className={clsx(entry, 'flex gap-2 px-3 py-1.5 font-semibold', chapter === shown && 'bg-raised')}
          >
            <span className="w-6 shrink-0 text-muted">{index + 1}.</span>
            <span className="min-w-0">{chapter.title}</span>
          </button>
          {chapter === shown && chapter.sections.length > 0 && (
            <ul className="my-1 ml-5 flex flex-col border-line border-l">
              {chapter.sections.map(({ id, title, level }) => (
                <li key={id}>
                  <button
                    type="button"
                    aria-current={id === sectionId ? 'location' : undefined}
                    onClick={() => onOpen(chapter.id, id)}
                    className={clsx(
                      entry,
                      'py-1 pr-2 text-small',
                      level === 2 ? 'pl-4' : 'pl-8',
                      id === sectionId ? 'bg-raised font-semibold text-accent-ink' : 'text-muted hover:text-ink',
                    )}
                  >
                    {title}
                  </button>
                </li>
              ))}
            </ul>
          )}
        </li>
      ))}
    </ol>
  );
};
