// The user guide: its longest chapter painted, against the same page as plain HTML; a search, against one plain pass
// over the same texts for each word.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { buildGuideIndex, type GuideChapter } from '../lib/common/guide/chapters.ts';
import { buildGuideSearch } from '../lib/common/guide/search.ts';
import { foldSameLength, queryTokens } from '../lib/common/guide/words.ts';
import { openScreen } from '../test/support/console-screen.ts';
import { median, timeOf } from '../test/support/timing.ts';

const LIMITS = { chapter: 1.5, search: 3 };
const TURNS = 31;

const folder = join(import.meta.dirname, '../docs/user-guide');
/**
 * File name to contents, for example the name of a chapter's file to its whole text.
 */
const texts: Readonly<Record<string, string>> = Object.fromEntries(
  readdirSync(folder).map((file) => [file, readFileSync(join(folder, file), 'utf8')]),
);
const chapters = buildGuideIndex(texts);

const report = (what: keyof typeof LIMITS, own: number, yardstick: number) => {
  const ratio = own / yardstick;
  console.log(
    `guide, ${what}: ${ratio.toFixed(2)} (${LIMITS[what]}); ${own.toFixed(2)} ms, plain ${yardstick.toFixed(2)} ms`,
  );
  // Set only on a miss and not reset, so the second report still runs after a failed first one.
  // The bare `process.exit()` at the end then uses this code.
  if (ratio > LIMITS[what]) process.exitCode = 1;
};

const lengthOf = ({ file }: GuideChapter) => texts[file]?.length ?? 0;
const longest = chapters.toSorted((a, b) => lengthOf(b) - lengthOf(a))[0];
/**
 * The first chapter in order that is not the longest. Each turn starts from it, so that opening
 * the longest one really changes the screen.
 */
const before = chapters.find((chapter) => chapter !== longest);
if (!longest || !before) throw new Error('The guide has no two chapters');

const { page } = await openScreen('User Guide', {});

/**
 * The button carries the position, so the chapter at index 2 is found as "3." and its title.
 * `exact` matters because Playwright otherwise matches parts of a name, and "1. " also occurs in
 * "11. ".
 */
const entryOf = (chapter: GuideChapter) =>
  page.getByRole('button', { name: `${chapters.indexOf(chapter) + 1}. ${chapter.title}`, exact: true });

const open = async (chapter: GuideChapter) => {
  await entryOf(chapter).click();
  await page.locator(`article #${chapter.id}`).waitFor();
};

/** Calls `painted` at the end of the next frame. */
const AFTER_FRAME = `const afterFrame = (painted) => {
  const { port1, port2 } = new MessageChannel();
  port1.onmessage = painted;
  requestAnimationFrame(() => port2.postMessage(null));
};`;

/** From the press to the end of the frame that shows the chapter. */
const timeToPaint = async (chapter: GuideChapter): Promise<number> => {
  // The focus is set beforehand, so that the script can find the button as
  // `document.activeElement` and press it there. The round trip between this process and the
  // browser thus stays out of the time.
  await entryOf(chapter).focus();
  // The observer is in place before the press, so it cannot miss the change. It stops at the first
  // one and then waits for the frame, because a changed document is not yet a painted one.
  return page.evaluate(`new Promise((done) => {
    ${AFTER_FRAME}
    const watcher = new MutationObserver(() => {
      watcher.disconnect();
      afterFrame(() => done(performance.now() - begun));
    });
    watcher.observe(document.querySelector('article'), { childList: true, subtree: true });
    const begun = performance.now();
    document.activeElement.click();
  })`);
};

const own: number[] = [];
for (let turn = 0; turn < TURNS; turn += 1) {
  await open(before);
  own.push(await timeToPaint(longest));
}

/** The screen as the application has drawn it. */
const htmlWith = async (chapter: GuideChapter): Promise<string> => {
  await open(chapter);
  return page.locator('main').innerHTML();
};

/** The same page without the application behind it, which gets the one screen in the place of the other. */
const timeOfPlainPaint = (from: string, to: string): Promise<number> =>
  page.evaluate(`new Promise((done) => {
    ${AFTER_FRAME}
    const main = document.querySelector('main');
    main.innerHTML = ${JSON.stringify(from)};
    afterFrame(() => {
      const begun = performance.now();
      main.innerHTML = ${JSON.stringify(to)};
      afterFrame(() => done(performance.now() - begun));
    });
  })`);

/**
 * Taken after the application's own turns and before the first plain one, which overwrites the
 * contents of `main` behind the application's back. From then on no chapter should be opened
 * through its buttons.
 */
const screens = [await htmlWith(before), await htmlWith(longest)] as const;
const plain: number[] = [];
for (let turn = 0; turn < TURNS; turn += 1) plain.push(await timeOfPlainPaint(...screens));
report('chapter', median(own), median(plain));

/** What a host types, letter by letter. */
const QUESTIONS = ['demo night', 'print cards', 'player', 'the game window'];
/**
 * Each question becomes all its beginnings: "player" gives "p", "pl" and so on, six queries. The
 * four questions make 42.
 */
const typed = QUESTIONS.flatMap((question) => Array.from(question, (_, at) => question.slice(0, at + 1)));
const search = buildGuideSearch(chapters);
/**
 * Folded once ahead of the timing, just as the search builds its index ahead, so both sides are
 * timed on the queries alone.
 */
const bodies = chapters
  .flatMap(({ intro, sections }) => [intro, ...sections.map(({ text }) => text)])
  .map(foldSameLength);

const passOver = (word: string) => {
  let found = 0;
  // Moves on by one character after each hit, so overlapping ones count: "aa" is found twice in
  // "aaa". A word must not be empty, or the loop would not end.
  for (const body of bodies) for (let at = body.indexOf(word); at >= 0; at = body.indexOf(word, at + 1)) found += 1;
  return found;
};

const searches: number[] = [];
const passes: number[] = [];
for (let turn = 0; turn < TURNS; turn += 1) {
  searches.push(await timeOf(() => typed.map((query) => search(query))));
  // A query of several words costs one pass over all the texts for each word that `queryTokens`
  // returns.
  passes.push(await timeOf(() => typed.flatMap(queryTokens).map(passOver)));
}
report('search', median(searches), median(passes));
// Ends the process although the browser page is still open.
process.exit();
