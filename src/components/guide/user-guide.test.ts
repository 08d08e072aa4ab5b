/*
 * Drives the guide in a real browser page and compares it with what the Markdown sources yield
 * when they go through the guide's own index and search builders. The expected chapters are read
 * once, when the module loads, and each test then opens a page of its own. Scrolling follows a
 * click with some delay, so positions are polled until the heading stands within 20 pixels of the
 * article's top. The last test opens the console without going to the guide first, because it
 * watches which scripts the start loads.
 */
import assert from 'node:assert/strict';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { buildGuideIndex } from '../../../lib/common/guide/chapters.ts';
import { buildGuideSearch } from '../../../lib/common/guide/search.ts';
import { openScreen, signedInCore } from '../../../test/support/console-screen.ts';
import { openConsolePage } from '../../../test/support/core-api.ts';
import { until } from '../../../test/support/until.ts';

/**
 * Found from this module's own place, so the tests can be started from any working directory.
 */
const folder = join(import.meta.dirname, '../../../docs/user-guide');
/**
 * The index is keyed by file name. Whatever stands in the folder is read as text, so a subfolder
 * there would fail the whole module at load.
 */
const chapters = buildGuideIndex(
  Object.fromEntries(readdirSync(folder).map((file) => [file, readFileSync(join(folder, file), 'utf8')])),
);

/**
 * Locators look their element up anew at each use, so the article stays valid after a turn to
 * another chapter.
 */
const openGuide = async () => {
  const { page } = await openScreen('User Guide', {});
  return { page, article: page.getByRole('article'), contents: page.getByRole('navigation', { name: 'Contents' }) };
};

/**
 * Waits for the article's label and its first-level heading together. The exact match keeps a
 * title that is part of a longer one from matching the wrong article.
 */
const chapterShown = (page: Page, title: string) =>
  page.getByRole('article', { name: title, exact: true }).getByRole('heading', { name: title, level: 1 }).waitFor();

/** How far the heading stands from the top of the article. */
const distance = (page: Page, id: string) =>
  page.locator(`article #${id}`).evaluate((heading) => {
    // Both tops are measured from the viewport, so only their difference tells the place in the
    // article: 131.6 less 120 gives 12. A heading scrolled past the top gives a negative number.
    const top = heading.closest('article')?.getBoundingClientRect().top ?? 0;
    return Math.round(heading.getBoundingClientRect().top - top);
  });

test('the guide is a book: from the first chapter to the last, and to each section', async () => {
  const { page, article, contents } = await openGuide();
  const next = article.getByRole('button', { name: 'Next' });
  const previous = article.getByRole('button', { name: 'Previous' });
  for (const [place, { title }] of chapters.entries()) {
    await chapterShown(page, title);
    // Places count from 0 and the contents from 1, so place 0 is expected as "1." with the title
    // on the next line.
    assert.equal(await contents.locator('[aria-current=page]').innerText(), `${place + 1}.\n${title}`);
    assert.equal(await previous.count(), place ? 1 : 0);
    assert.equal(await article.locator('th:empty').count(), 0, 'a heading without words');
    // The last chapter has no such button, and a click there would wait for one until it timed
    // out.
    if (place < chapters.length - 1) await next.click();
  }
  assert.equal(await next.count(), 0);

  await contents.getByText('Home', { exact: true }).click();
  const section = contents.getByRole('button', { name: 'What the numbers count' });
  const heading = page.locator('#what-the-numbers-count');
  // The second round asks for a place that the location already names, after the article was
  // scrolled away from it. It passes only if going to the same place scrolls again.
  for (const _ of ['once', 'and again']) {
    await section.click();
    await until(async () => (await distance(page, 'what-the-numbers-count')) < 20, 'the section');
    // Looked at as soon as the heading has arrived, because the class is taken off again after
    // 1500 ms.
    assert.match((await heading.getAttribute('class')) ?? '', /guide-flash/);
    await until(async () => (await section.getAttribute('aria-current')) === 'location', 'its mark in the contents');
    await page.keyboard.press('End');
    // A scroll position may be a fraction, hence the one pixel of leeway: 1399.5 + 600 is not 2000
    // but is more than 1999. The wait also makes sure that the next round starts away from the
    // heading.
    await until(
      () => article.evaluate((shown) => shown.scrollTop + shown.clientHeight > shown.scrollHeight - 1),
      'the end of the chapter',
    );
  }
});

test('a link leads through the guide and never out of the console', async () => {
  const { page, contents } = await openGuide();
  await contents.getByText('Home', { exact: true }).click();
  const link = page.getByRole('link', { name: 'Change the names' });
  // Besides the plain click, these are the ways in which a browser opens a link in another tab or
  // window.
  const ways = [{}, { button: 'middle' }, { modifiers: ['Control'] }, { modifiers: ['Shift'] }] as const;
  const address = page.url();
  for (const way of ways) {
    // Each way starts from the top, so that the distance measured afterwards is the work of its
    // own click.
    await page.locator('article').evaluate((article) => article.scrollTo(0, 0));
    // The constant's modifier lists are readonly, which the type of the click's options does not
    // take.
    await link.click(way as object);
    await until(async () => (await distance(page, 'change-the-names')) < 20, 'the section');
  }
  assert.equal(page.url(), address);
  assert.equal(page.context().pages().length, 1);
});

test('"/" leads to the search, which answers each letter', async () => {
  const { page, contents } = await openGuide();
  const field = page.getByRole('searchbox', { name: 'Search the guide' });
  const results = page.getByRole('list', { name: 'Search results' }).getByRole('button');
  await page.keyboard.press('/');
  // The first slash only moves the focus, while this one, typed in the field, has to stay in the
  // text: "demo/" and not "/demo/".
  await page.keyboard.type('demo/');
  assert.equal(await field.inputValue(), 'demo/');
  await page.getByText('Nothing found. Try other words, or ask Help.').waitFor();
  await page.keyboard.press('Backspace');
  // A hit within a section goes by the section's title, any other by its chapter's.
  const found = buildGuideSearch(chapters)('demo').map(({ section, chapter }) => section?.title ?? chapter.title);
  await page.getByRole('status').getByText(`${found.length} results`, { exact: true }).waitFor();
  // Reading all the texts does not wait for them, so the count of results is awaited first. The
  // title is the first line of each button.
  const titles = (await results.allInnerTexts()).map((text) => text.split('\n')[0]);
  assert.deepEqual(titles, found);

  await field.fill('practise on');
  await results.getByText('Demo Night', { exact: true }).click();
  await chapterShown(page, 'Home');
  await until(async () => (await distance(page, 'demo-night')) < 20, 'the section');
  await page.getByRole('button', { name: 'Clear the search' }).click();
  await contents.getByText('Home', { exact: true }).waitFor();
});

test('the keys go through what was found', async () => {
  const { page, article } = await openGuide();
  const results = page.getByRole('list', { name: 'Search results' }).getByRole('button');
  const focused = (place: number) =>
    until(() => results.nth(place).evaluate((result) => result === document.activeElement), `result ${place}`);
  await page.keyboard.press('/');
  await page.keyboard.type('media library');
  // Enter opens the first result from the field. The opened place then takes the focus, so the
  // next slash leads back to the search instead of being typed.
  await page.keyboard.press('Enter');
  await chapterShown(page, 'Media Library');
  await page.keyboard.press('/');
  // From the field, the first press reaches result 0 and the second result 1.
  for (const key of ['ArrowDown', 'ArrowDown']) await page.keyboard.press(key);
  await focused(1);
  await page.keyboard.press('ArrowUp');
  await focused(0);
  // One step up from the first result is the field again, with its words still there, and End puts
  // the caret behind them.
  await page.keyboard.press('ArrowUp');
  await page.keyboard.press('End');
  await page.keyboard.type('!');
  assert.equal(await page.getByRole('searchbox', { name: 'Search the guide' }).inputValue(), 'media library!');
  assert.ok(await article.isVisible());
});

test('the console starts without the guide, and says so when it cannot be loaded', async () => {
  const { page } = await openConsolePage(signedInCore({}));
  const scripts: string[] = [];
  // Listens before the reload, so that the scripts of a whole start are caught. They are read from
  // disk, which works because the page is loaded from a file.
  page.on('request', (request) => {
    if (request.resourceType() === 'script') scripts.push(readFileSync(new URL(request.url()), 'utf8'));
  });
  await page.reload();
  const guide = page.getByRole('link', { name: 'User Guide' });
  await guide.waitFor();
  // Without a single script the next check would pass and prove nothing.
  assert.ok(scripts.length);
  assert.equal(
    scripts.some((script) => script.includes('Search the guide')),
    false,
  );

  // Playwright's own routes miss what a page loads from a file.
  const network = await page.context().newCDPSession(page);
  await network.send('Network.enable');
  await network.send('Network.setBlockedURLs', { urls: ['*user-guide-*'] });
  const words = page.getByText('The user guide could not be opened. Restart Tavelo Bingo and try again.');
  await guide.click();
  await words.waitFor();
  // Nothing is blocked any more, yet the second visit is expected to fail too, just as the words
  // ask for a restart. Waiting for them to vanish in between keeps the first message from being
  // taken for the second.
  await network.send('Network.setBlockedURLs', { urls: [] });
  await page.getByRole('link', { name: 'Home' }).click();
  await words.waitFor({ state: 'detached' });
  await guide.click();
  await words.waitFor();
});
