/*
 * Shows the guide on one screen, with the contents or the search results beside the open chapter.
 * The open place is kept in the router's location and not in state here: contents, results, links
 * within the guide and the turn buttons all move by the open function of useGuidePlace, and the
 * new location then decides the chapter. The search words are the only state of the screen itself.
 * The article's ref is shared by the hook that scrolls it and the one that tells the current
 * section.
 */
import clsx from 'clsx';
import { BookOpen, ChevronLeft, ChevronRight, CircleHelp, type LucideIcon } from 'lucide-react';
import { type KeyboardEvent as KeyPress, useCallback, useEffect, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import type { GuideChapter } from '../../../lib/common/guide/chapters.ts';
import { isWebAddress, placeOfLink } from '../../../lib/common/guide/links.ts';
import { Button, Screen, SearchField } from '../../ui/index.ts';
import { Contents } from './contents.tsx';
import { GUIDE_CHAPTERS } from './guide.ts';
import { GuideBlocks } from './guide-blocks.tsx';
import { SearchResults } from './search-results.tsx';
import { useCurrentSection } from './use-current-section.ts';
import { useGuidePlace } from './use-guide-place.ts';

/** "/" leads to the search from anywhere, unless somebody is typing. */
const useSearchKey = () => {
  const field = useRef<HTMLInputElement>(null);
  useEffect(() => {
    // Listens on the window, so it works wherever the focus is, and is taken off with the
    // component, so that the key means nothing on other screens.
    const goToSearch = (event: KeyboardEvent) => {
      if (event.key !== '/' || document.activeElement?.matches('input, textarea')) return;
      // Otherwise the slash would be typed into the field that has just got the focus.
      event.preventDefault();
      field.current?.focus();
    };
    addEventListener('keydown', goToSearch);
    return () => removeEventListener('keydown', goToSearch);
  }, []);
  return field;
};

/** The arrows go from the search to its results and back; Enter in the search opens the first. */
const pressInSearch = (event: KeyPress<HTMLElement>) => {
  // In document order, so the field is place 0 and the results follow from 1. While the contents
  // are shown, the field stands alone.
  const places = [
    ...event.currentTarget.querySelectorAll<HTMLElement>('input, ul[aria-label="Search results"] button'),
  ];
  // Gives -1 when the focus is on something else in the navigation, such as a button of the
  // contents, and the key is then left alone.
  const place = places.indexOf(document.activeElement as HTMLElement);
  // Enter on a result gives step 0 and so does nothing here, because the button already answers
  // Enter with a click of its own. In the field it gives 1, the first result.
  const step = { ArrowDown: 1, ArrowUp: -1, Enter: place ? 0 : 1 }[event.key];
  // Above the field and below the last result there is no place, so the key keeps its usual
  // effect. With the third result focused, ArrowUp goes from place 3 to 2.
  const next = step && place >= 0 ? places[place + step] : undefined;
  if (!next) return;
  event.preventDefault();
  if (event.key === 'Enter') next.click();
  else next.focus();
};

/** A way to the chapter before or behind: where it leads stands below what it does. */
const TurnButton = ({
  icon: Icon,
  name,
  title,
  onClick,
}: {
  icon: LucideIcon;
  name: 'Previous' | 'Next';
  title: string;
  onClick: () => void;
}) => (
  <button
    type="button"
    onClick={onClick}
    className={clsx(
      'flex max-w-[48%] items-center gap-3 rounded-card border border-edge bg-surface px-4 py-3 hover:bg-raised',
      name === 'Next' ? 'ml-auto flex-row-reverse text-right' : 'text-left',
    )}
  >
    <Icon aria-hidden className="size-5 shrink-0 text-muted" />
    <span className="min-w-0">
      <span className="block text-muted text-small">{name}</span>
      <span className="block font-semibold">{title}</span>
    </span>
  </button>
);

/**
 * Takes the first chapter as a certain value, to fall back on when the location names none or an
 * unknown one.
 */
const Book = ({ first }: { first: GuideChapter }) => {
  const navigate = useNavigate();
  const [query, setQuery] = useState('');
  const article = useRef<HTMLElement>(null);
  const searchField = useSearchKey();
  const { chapter, open } = useGuidePlace(article, first);
  const sectionId = useCurrentSection(article, chapter);

  // Made anew when the chapter changes, because a link is resolved from the chapter it stands in.
  const followLink = useCallback(
    (href: string) => {
      // Web addresses are handed to the core, so the console itself stays where it is.
      if (isWebAddress(href)) return void coreAPI.system.openExternal(href);
      const place = placeOfLink(GUIDE_CHAPTERS, href, chapter);
      // A link that names no place in the guide is dropped without a word.
      if (place) open(place.chapter.id, place.sectionId);
    },
    [chapter, open],
  );

  // The chapter is an object out of this very list, so its index is found. Before the first and
  // behind the last the neighbours are undefined, and their buttons are left out.
  const number = GUIDE_CHAPTERS.indexOf(chapter);
  const previous = GUIDE_CHAPTERS[number - 1];
  const next = GUIDE_CHAPTERS[number + 1];

  // The key handler sits on the navigation because keys pressed in the field and on the results
  // both bubble up to it. Blanks alone count as no search. The article element outlives a change
  // of chapter and would keep its scroll position, so useGuidePlace has to scroll it after each
  // move.
  return (
    <Screen
      fill
      icon={BookOpen}
      title="User Guide"
      description="Everything Tavelo Bingo does, chapter by chapter. Search it, or read it start to finish."
      actions={
        <Button icon={CircleHelp} onClick={() => navigate('/help')}>
          Can't find it? Ask Help
        </Button>
      }
    >
      <div className="grid min-h-0 flex-1 grid-cols-[18rem_minmax(0,1fr)] gap-8">
        <nav aria-label="Contents" onKeyDown={pressInSearch} className="flex min-h-0 flex-col gap-3">
          <SearchField
            ref={searchField}
            label="Search the guide"
            placeholder="Search the guide  ( / )"
            clearLabel="Clear the search"
            value={query}
            onChange={setQuery}
          />
          <div className="min-h-0 flex-1 overflow-y-auto pr-1">
            {query.trim() ? (
              <SearchResults query={query} onOpen={open} />
            ) : (
              <Contents chapter={chapter} sectionId={sectionId} onOpen={open} />
            )}
          </div>
        </nav>
        <article ref={article} aria-label={chapter.title} className="select-text overflow-y-auto pr-4">
          {/* By its key a chapter comes and goes whole, which is faster than turning one into the other. */}
          <div key={chapter.id} className="flex max-w-[44rem] flex-col gap-4 leading-7">
            <GuideBlocks blocks={chapter.blocks} onFollow={followLink} />
            <footer className="mt-6 flex border-line border-t py-5">
              {previous && (
                <TurnButton
                  icon={ChevronLeft}
                  name="Previous"
                  title={previous.title}
                  onClick={() => open(previous.id)}
                />
              )}
              {next && <TurnButton icon={ChevronRight} name="Next" title={next.title} onClick={() => open(next.id)} />}
            </footer>
          </div>
        </article>
      </div>
    </Screen>
  );
};

/** The guide as a book: its contents and their search, and beside them the open chapter. */
export const UserGuide = () => {
  // Book is a component of its own so that its hooks run only when there is a first chapter to
  // give them.
  const [first] = GUIDE_CHAPTERS;
  if (first) return <Book first={first} />;
  return (
    <Screen title="User Guide" headless>
      <p className="text-muted">The user guide is not available.</p>
    </Screen>
  );
};
