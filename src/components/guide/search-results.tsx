/*
 * Runs the query against the guide's search index and lists the hits as buttons, with the matching
 * words marked in title and snippet. A hit names a chapter and perhaps a section of it; a click
 * passes both ids to onOpen and leaves the navigation to the parent.
 */
import { createElement, Fragment, useMemo } from 'react';
import { counted } from '../../../lib/common/counted.ts';
import { highlightHits } from '../../../lib/common/guide/search.ts';
import { guideSearch } from './guide.ts';

/** The text with the words of the query marked. */
const Marked = ({ text, query }: { text: string; query: string }) =>
  createElement(
    Fragment,
    null,
    ...highlightHits(text, query).map(({ text, hit }) =>
      hit ? createElement('mark', { className: 'rounded-small bg-accent text-on-accent' }, text) : text,
    ),
  );

/**
 * Zero gets a sentence with advice instead of a count. The text sits in a status region, so a
 * screen reader hears it change as the query does.
 */
const countText = (count: number) => {
  if (!count) return 'Nothing found. Try other words, or ask Help.';
  return counted(count, 'result');
};

export const SearchResults = ({
  query,
  onOpen,
}: {
  query: string;
  /**
   * Without a sectionId the hit is the chapter itself, whose title then heads the result.
   */
  onOpen: (chapterId: string, sectionId?: string) => void;
}) => {
  // The search runs again only when the query changes, not at each render of the parent.
  const results = useMemo(() => guideSearch(query), [query]);
  return (
    <>
      <p role="status" className="px-3 pb-2 text-muted text-small">
        {countText(results.length)}
      </p>
      <ul aria-label="Search results" className="flex flex-col gap-1">
        {results.map(({ chapter, section, snippet }) => (
          <li key={`${chapter.id}#${section?.id}`}>
            <button
              type="button"
              onClick={() => onOpen(chapter.id, section?.id)}
              className="flex w-full flex-col rounded-control px-3 py-2 text-left hover:bg-raised focus-visible:-outline-offset-3"
            >
              <span className="font-semibold">
                <Marked text={section?.title ?? chapter.title} query={query} />
              </span>
              <span className="text-muted text-small">{chapter.title}</span>
              {snippet && (
                <span className="mt-1 line-clamp-3 text-small">
                  <Marked text={snippet} query={query} />
                </span>
              )}
            </button>
          </li>
        ))}
      </ul>
    </>
  );
};
