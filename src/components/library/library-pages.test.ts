/*
 * Drives the library, playlist and editor pages in a browser against a faked core. The helpers
 * supply default answers with three songs, and a test replaces the answers it is about, presses
 * what a host would press and compares what the page shows with what reached the core. Promises
 * that a test resolves itself stand for slow work, so that the page can be looked at while the
 * work is still going on.
 */
import assert from 'node:assert/strict';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { pathToFileURL } from 'node:url';
import { newImportCounts } from '../../../lib/common/library/import.ts';
import type { PlaylistRow, PlaylistSave, PlaylistWithSongs } from '../../../lib/common/library/playlist.ts';
import type { HealedEntry } from '../../../lib/common/library/repair.ts';
import type { Song } from '../../../lib/common/library/song.ts';
import { type CoreAnswers, openConsolePage } from '../../../test/support/core-api.ts';
import { sound } from '../../../test/support/media-library.ts';

/**
 * Made on loading and removed after the last test. The recording in it has to be a real file,
 * because the editor test plays it.
 */
const folder = mkdtempSync(join(tmpdir(), 'library-pages-'));
after(() => rmSync(folder, { recursive: true }));
const recording = join(folder, 'song.wav');
// Two minutes at a rate that browsers play.
const silence = sound(9600);
// Offsets 24 and 28 of a plain WAV header hold the sample rate and the byte rate. Equal values fit
// sound of one byte per sample, and the samples themselves stay untouched.
for (const rateAt of [24, 28]) silence.writeUInt32LE(8000, rateAt);
writeFileSync(recording, silence);

/**
 * The cast lets a song leave out the other fields of Song. The file name follows from the id,
 * which the editor test counts on when its folder Party lists a.mp4 and means Africa.
 */
const song = (id: string, title: string, artist: string | null = null) =>
  ({ id, title, artist, filename: `${id}.mp4`, duration: 120, genreIds: null }) as Song;

/**
 * The searches lean on these words: "toto" finds Africa by its artist alone, and only Blue Monday
 * has no artist.
 */
const songs = [song('a', 'Africa', 'Toto'), song('b', 'Blue Monday'), song('c', 'Creep', 'Radiohead')];

/**
 * Given answers are spread last and so replace the defaults of the same name. By default
 * checkFiles finds nothing wrong, which keeps the file link dialogs out of tests about other
 * things.
 */
const library = (videos: CoreAnswers['videos'] = {}): CoreAnswers['videos'] => ({
  list: () => songs,
  getGenres: () => [],
  listFolders: () => [],
  checkFiles: () => ({
    libraryPath: '/music',
    healed: [],
    confirm: [],
    missing: [],
    systemic: false,
    truncated: false,
  }),
  ...videos,
});

/**
 * Answers are merged by group, not by call: a test that passes its own videos replaces that whole
 * group, which is why it wraps them in library. The link is looked up with first because a locator
 * that matches several elements would refuse the click.
 */
const openScreen = async (name: string, answers: CoreAnswers) => {
  const opened = await openConsolePage({
    auth: { getToken: () => 'token' },
    profile: { get: () => ({ id: 'host', businessName: 'Fox Nights' }) as never },
    players: { isEnabled: () => false },
    ...answers,
  });
  await opened.page.getByRole('link', { name, exact: true }).first().click();
  return opened;
};

test('a deletion asks first and means only the songs in sight; those that stay are ticked again', async () => {
  const deletions: (readonly string[])[] = [];
  const kept = { id: 'b', title: 'Blue Monday', artist: null, reason: 'in-playlist', playlists: ['Friday'] } as const;
  const { page } = await openScreen('Media Library', {
    videos: library({
      deleteMany: (ids, options) => {
        // Previews delete nothing, so only real deletions are noted.
        if (!options?.preview) deletions.push(ids);
        // Blue Monday stays whenever it is among the ids. All three ids give 2 deleted and 1
        // blocked; its id alone gives 0 deleted, and then the page goes straight to the report.
        const stays = ids.includes('b');
        const blocked = stays ? [{ ...kept, playlists: ['Friday'], inQueue: false }] : [];
        return { success: true, deleted: ids.length - blocked.length, missing: 1, blocked };
      },
    }),
  });
  await page.getByText('3 file(s) in your library').waitFor();
  await page.getByRole('checkbox', { name: 'Select all' }).click();
  await page.getByPlaceholder('Search…').fill('toto');
  await page.getByText('Creep').waitFor({ state: 'detached' });
  // Africa is the only row left in sight and it is ticked, so the box counts as checked although
  // the other two ticks are hidden.
  assert.equal(await page.getByRole('checkbox', { name: 'Select all' }).isChecked(), true);

  await page.getByRole('button', { name: 'Delete 1 selected' }).click();
  const question = page.getByRole('alertdialog', { name: 'Delete 1 song?' });
  await question.getByRole('button', { name: 'Cancel' }).click();
  // The hidden ticks were kept: with the search cleared, the button counts 3 again instead of 1.
  await page.getByPlaceholder('Search…').fill('');
  await page.getByRole('button', { name: 'Delete 3 selected' }).click();
  // Asks about 2 songs although 3 are selected, because the preview has already named one that
  // stays.
  await page.getByRole('alertdialog', { name: 'Delete 2 songs?' }).getByRole('button', { name: 'Delete' }).click();
  const report = page.getByRole('dialog', { name: 'Deleted 2 file(s) — 1 kept' });
  await report.getByText('Blue Monday — in Friday').waitFor();
  await report.getByText('1 selected file(s) had already been removed.').waitFor();
  await page.keyboard.press('Escape');
  // A single entry shows that the cancelled question deleted nothing. The call carries all three
  // ids, the blocked one included, and leaves it to the core to keep that song.
  assert.deepEqual(deletions, [['a', 'b', 'c']]);

  // Nothing would be lost, so nothing is asked.
  await page.getByRole('button', { name: 'Delete 1 selected' }).click();
  await page.getByRole('dialog', { name: 'Nothing was deleted — 1 kept' }).waitFor();
});

test('a key that follows an arrow key at once acts on the row the arrow led to', async () => {
  const { page } = await openScreen('Media Library', { videos: library() });
  await page.getByRole('row', { name: 'Africa' }).focus();
  // All the keys are sent in one script, with no pause in which the page could catch up. ArrowDown
  // leads from Africa to Blue Monday and the space ticks it; End leads to Creep and the next space
  // ticks that. Had focus lagged behind, the first space would have ticked Africa.
  await page.evaluate(`for (const key of ['ArrowDown', ' ', 'End', ' '])
    document.activeElement.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))`);
  await page.getByRole('button', { name: 'Delete 2 selected' }).waitFor();
  assert.equal(await page.getByRole('row', { name: 'Africa', selected: true }).count(), 0);

  // A search begins at the first song it finds, wherever the keyboard was before.
  await page.getByLabel('Search by').selectOption('title');
  // Searching by title matters here: Radiohead has an "a" in it, so a search that took in artists
  // would keep Creep in sight.
  await page.getByPlaceholder('Search…').fill('a');
  await page.getByText('Creep').waitFor({ state: 'detached' });
  // The row with tabindex 0 is the one that Tab leads to. The keyboard was last on Creep, which
  // the search has just taken away.
  await page.locator('[data-row][tabindex="0"]', { hasText: 'Africa' }).waitFor();
});

test('a song keeps its title until it has another', async () => {
  const saved: string[] = [];
  const { page } = await openScreen('Media Library', {
    videos: library({ getFullPath: () => null, update: ({ title }) => void saved.push(title) }),
  });
  await page.getByRole('button', { name: 'Edit Creep' }).click();
  const title = page.getByRole('textbox', { name: 'Title' });
  // A title of one space has to be refused like an empty one. That only 'Crept' is in saved at the
  // end shows that this first Enter sent nothing.
  await title.fill(' ');
  await page.keyboard.press('Enter');
  await page.getByText('Required').waitFor();
  await title.fill('Crept');
  await page.keyboard.press('Enter');
  await page.getByText('Media updated').waitFor();
  assert.deepEqual(saved, ['Crept']);
});

test('a closing dialog brings the keyboard back without a word; who walks to a button hears its name', async () => {
  const { page } = await openScreen('Media Library', {
    videos: library({ getFullPath: () => null }),
  });
  const edit = page.getByRole('button', { name: 'Edit Creep' });
  await edit.press('Enter');
  await page.getByRole('dialog', { name: 'Edit Media' }).waitFor();
  await page.keyboard.press('Escape');
  // Asks for the very button that opened the dialog, not merely for some element with focus.
  await edit.and(page.locator(':focus')).waitFor();
  // Lets a frame pass before looking for a tooltip; a count taken at once could be 0 only because
  // nothing had been drawn yet.
  await page.evaluate('new Promise(requestAnimationFrame)');
  assert.equal(await page.getByRole('tooltip').count(), 0);

  // Focus is set one button ahead so that Tab makes the last step, as it does for somebody who
  // walks there by keyboard. This time the tooltip has to come.
  await page.getByRole('button', { name: 'Switch to light mode' }).focus();
  await page.keyboard.press('Tab');
  await page.getByRole('tooltip', { name: 'Collapse sidebar' }).waitFor();
});

test('a hurried second press adds the picked files once and opens nothing behind the dialog', async () => {
  const imports: (readonly string[])[] = [];
  // Keeps the import running until the test has seen the progress and the disabled button.
  const finish = Promise.withResolvers<void>();
  const file = (name: string, inLibrary = false) => ({ name, inLibrary, path: `/music/${name}` });
  const { page, push } = await openScreen('Media Library', {
    dialogs: {
      listMediaToAdd: () => ({
        success: true,
        libraryDir: '/music',
        files: [file('old.mp4', true), file('one.mp4'), file('two.mp4'), file('three.mp4')],
      }),
    },
    videos: library({
      add: async (paths) => {
        imports.push(paths);
        await finish.promise;
        // The counts are fixed and don't follow from the paths; the page only has to report the
        // unreadable file.
        return { ...newImportCounts(), added: 2, unreadable: 1 };
      },
    }),
  });
  await page.getByRole('button', { name: 'Add Media' }).click();
  await page.getByText('3 new of 4').waitFor();
  await page.getByText('one.mp4').click();
  // old.mp4 is in the library already, which is why 3 of the 4 are new. Clicking it must not pick
  // it, or the button would speak of 3 files.
  await page.getByText('old.mp4').click();
  // Capitals still find two.mp4. Selecting all shown then adds just that file to one.mp4, which
  // was picked before the search, and leaves three.mp4 out.
  await page.getByPlaceholder('Search files…').fill('TWO');
  await page.getByText('Select all shown (1)').click();
  // The second click lands on whatever the first has left in its place. One import and no open
  // dialog show that it had no effect.
  await page.getByRole('button', { name: 'Add 2 files' }).dblclick();

  await push('videos.onAddProgress', { processed: 1, total: 2 });
  await page.getByText('Importing 1/2…').waitFor();
  assert.equal(await page.getByRole('button', { name: 'Add Folder' }).isDisabled(), true);
  assert.equal(await page.getByRole('dialog').count(), 0);
  finish.resolve();
  await page.getByRole('alert').getByText('1 file(s) unreadable').waitFor();
  await page.getByText('Importing').waitFor({ state: 'detached' });
  assert.deepEqual(imports, [['/music/one.mp4', '/music/two.mp4']]);
});

test('an import goes on while the host is on another screen, and the list knows its songs', async () => {
  const finish = Promise.withResolvers<void>();
  // Read anew by each call of list and extended only when the import ends, so the final count of 3
  // proves that the page asked for the songs again.
  let listed = songs.slice(0, 1);
  const { page, push } = await openScreen('Media Library', {
    dialogs: {
      listMediaToAdd: () => ({
        success: true,
        libraryDir: '/music',
        files: [{ name: 'b.mp4', inLibrary: false, path: '/music/b.mp4' }],
      }),
    },
    videos: library({
      list: () => listed,
      add: async () => {
        await finish.promise;
        listed = songs;
        return { ...newImportCounts(), added: 2 };
      },
    }),
  });
  await page.getByRole('button', { name: 'Add Media' }).click();
  await page.getByText('b.mp4').click();
  await page.getByRole('button', { name: 'Add 1 file' }).click();
  // The screen is left and opened again while add is still pending. The progress is pushed only
  // after that, so it is the new screen that has to show it and keep its button disabled.
  await page.getByRole('link', { name: 'Home' }).click();
  await page.getByRole('link', { name: 'Media Library' }).first().click();
  await push('videos.onAddProgress', { processed: 1, total: 2 });
  await page.getByText('Importing 1/2…').waitFor();
  assert.equal(await page.getByRole('button', { name: 'Add Media' }).isDisabled(), true);
  finish.resolve();
  await page.getByText('3 file(s) in your library').waitFor();
});

test('a host who has only the songs of Demo Night is not told of a missing media library folder', async () => {
  // Counts the calls because a page that asked and then hid the error would look the same as one
  // that never asked.
  let checks = 0;
  const { page } = await openScreen('Media Library', {
    videos: library({
      list: () => songs.map((song) => ({ ...song, is_demo: 1 })),
      checkFiles: () => {
        checks += 1;
        return { error: 'Library path not set.' };
      },
    }),
  });
  // The songs have to be in first; a count of 0 before that would prove nothing.
  await page.getByText('Blue Monday').waitFor();
  assert.equal(checks, 0);
});

test('a relink put off can still be used, and the last one skipped leaves nothing to look at', async () => {
  const healed: HealedEntry = {
    ...{ id: 'a', title: 'Africa', artist: null, filename: 'a.mp4', folder: '', score: 1, reason: null },
    ...{ suggestion: 'Africa.mp4', suggestionFolder: 'Rock', newFilename: 'Africa.mp4', newFolder: 'Rock' },
  };
  const matches: unknown[] = [];
  const plan = { libraryPath: '/music', healed: [healed], confirm: [], systemic: false, truncated: false };
  const { page } = await openScreen('Media Library', {
    videos: library({
      // The missing song is a copy of the healed one under another id and without a suggestion, so
      // the plan holds one proposal and one dead link.
      checkFiles: () => ({ ...plan, missing: [{ ...healed, id: 'b', title: 'Blue Monday', suggestion: null }] }),
      applyMatch: (...match) => {
        matches.push(match);
        return { success: true, filename: 'Africa.mp4', folder: 'Rock' };
      },
      swapFile: () => 'new.mp4',
    }),
  });
  await page.getByText('1 media file in your library appears to have been renamed').waitFor();
  // Escape counts as Not Now. It moves Africa to the close matches, where Use this file is pressed
  // next.
  await page.keyboard.press('Escape');
  const links = page.getByRole('dialog', { name: 'Media Files Need Attention' });
  await links.getByRole('button', { name: 'Use this file' }).click();
  await page.getByText('Rock/Africa.mp4').waitFor();
  await links.getByRole('button', { name: 'Swap…' }).click();
  // The string from swapFile counts as success and takes away the last entry. The text is looked
  // up on the page and not in links, since the dialog has another title once nothing needs
  // attention.
  await page.getByText('Every entry points at a file that exists.').waitFor();
  // The match is sent with the suggested name and folder, just as the check proposed them.
  assert.deepEqual(matches, [['a', 'Africa.mp4', 'Rock']]);
  await page.keyboard.press('Escape');
  // The dialog came unasked: nothing was pressed that could have the focus again.
  await page.locator('main:focus').waitFor();
  assert.equal(await page.getByRole('button', { name: /^File Links/ }).count(), 0);
});

test('a playlist with cards or games is asked about before it goes', async () => {
  const row = (id: string, name: string) => ({ id, name, songCount: 1, grid_size: 4 }) as PlaylistRow;
  let rows = [row('quiet', 'Quiet'), row('busy', 'Busy'), row('loaded', 'Loaded'), row('stuck', 'Stuck')];
  const { page } = await openScreen('Playlists', {
    playlists: {
      list: () => rows,
      // Each playlist stands for one outcome: loaded is refused at once, stuck passes the preview
      // but throws on the deletion itself, busy would lose 100 cards, and quiet loses nothing and
      // so goes without a question.
      delete: (id, options) => {
        if (id === 'loaded') return { success: false, message: 'It is loaded on Play Game.' };
        if (id === 'stuck' && !options?.preview) throw new Error('The disk is full.');
        if (options?.preview) return { success: true, cards: id === 'busy' ? 100 : 0, games: 0 };
        // Puts a new array in place, which the next call of list hands out.
        rows = rows.filter((playlist) => playlist.id !== id);
        return { success: true };
      },
    },
  });
  const remove = (name: string) =>
    page.getByRole('row').filter({ hasText: name }).getByRole('button', { name: 'Delete' }).click();
  await remove('Loaded');
  await page.getByText('It is loaded on Play Game.').waitFor();
  await remove('Stuck');
  await page.getByText('The disk is full.').waitFor();
  await remove('Quiet');
  await page.getByRole('row').filter({ hasText: 'Quiet' }).waitFor({ state: 'detached' });
  // By name, Stuck comes after Quiet, and further down Loaded comes after Busy: focus moves on to
  // the next row instead of vanishing with the pressed button.
  await page.locator(':focus', { hasText: 'Stuck' }).waitFor();
  await remove('Busy');
  const question = page.getByRole('alertdialog', { name: 'Delete Playlist' });
  await question.getByText('Deleting “Busy” also deletes its 100 cards.').waitFor();
  // Only Quiet has gone so far. While the question is open, nothing but a preview has been asked
  // for Busy.
  assert.equal(rows.length, 3);
  await question.getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('row').filter({ hasText: 'Busy' }).waitFor({ state: 'detached' });
  await page.locator(':focus', { hasText: 'Loaded' }).waitFor();
  assert.deepEqual(
    rows.map(({ id }) => id),
    ['loaded', 'stuck'],
  );
});

test('a playlist is edited, timed and saved whole, and a refused save keeps every edit', async () => {
  const saves: PlaylistSave[] = [];
  // Holds back each answer of get, so that the editor can be seen while its songs are still on
  // their way.
  const wording = Promise.withResolvers<void>();
  const { page, push } = await openConsolePage(
    {
      videos: library({
        get: async (id) => {
          await wording.promise;
          return songs.find((song) => song.id === id);
        },
        listFolders: () => [{ folder: 'Party', files: ['a.mp4'] }],
        getFullPath: () => recording,
      }),
      system: { getFileURL: (path: string) => pathToFileURL(path).href },
      playlists: {
        save: (playlist) => {
          // Noted before the error is thrown, so the test can check what was sent as well as what
          // the page does with a refusal.
          saves.push(playlist);
          throw new Error('The disk is full.');
        },
      },
    },
    { name: 'playlist-editor', width: 1400, height: 800 },
  );
  // No song has the id 'gone', so get answers undefined for it. The entry must still count in the
  // heading and be saved again later.
  const videos = [
    { id: '1', playlistId: 'p', videoId: 'c', startTime: 30 },
    { id: '2', playlistId: 'p', videoId: 'gone', startTime: 0 },
  ];
  const playlist = { id: 'p', name: 'Friday', isRandomized: 0, digital_game_code: null, videos } as PlaylistWithSongs;
  await push('playlists.onLoadEditorData', { isEdit: true, playlist });
  await page.getByRole('heading', { name: 'Playlist (2)' }).waitFor();
  assert.equal(await page.getByText('match that search').count(), 0, 'songs on their way are not missing');
  wording.resolve();
  await page.getByText('Creep').waitFor();

  // Creep is in the playlist already, which leaves 2 songs to show. With neither a search nor a
  // folder set, the button can't be pressed; choosing Party brings the number down to 1 and makes
  // it usable.
  assert.equal(await page.getByRole('button', { name: 'Add all shown (2)' }).isDisabled(), true);
  await page.getByLabel('Show the songs in folder').selectOption('Party');
  await page.getByRole('button', { name: 'Add all from folder (1)' }).click();
  await page.getByRole('heading', { name: 'Playlist (3)' }).waitFor();

  await page.getByRole('button', { name: 'Start time of Creep: 0:30' }).click();
  // The preview has to start where the entry does, at 30 seconds. Waiting for that also makes sure
  // that the video element exists before the next step uses it.
  await page.waitForFunction(() => document.querySelector('video')?.currentTime === 30);
  await page.evaluate(() => {
    const player = document.querySelector('video');
    // Keeps hold of the element itself, because it may leave the document along with the dialog,
    // and a later query couldn't tell whether it was paused.
    Object.assign(globalThis, { player });
    return player?.play();
  });
  await page.getByLabel('Minutes').fill('1');
  // Seconds are held to 59, so 1 and 75 make 1:59 on the button and 1 × 60 + 59 = 119 in the save.
  await page.getByLabel('Seconds').fill('75');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Start time of Creep: 1:59' }).waitFor();
  await page.waitForFunction(() => (globalThis as unknown as { player: HTMLMediaElement }).player.paused);

  await page.getByRole('button', { name: 'Save Playlist' }).click();
  await page.getByRole('alert').getByText('The disk is full.').waitFor();
  // The whole playlist is sent in its order: the new time for Creep, the entry without a song, and
  // Africa added last with a start of 0.
  assert.deepEqual(
    saves[0]?.videos.map(({ videoId, startTime }) => [videoId, startTime]),
    [
      ['c', 119],
      ['gone', 0],
      ['a', 0],
    ],
  );
  await page.getByRole('heading', { name: 'Playlist (3)' }).waitFor();

  // As the application answers the browser for a host who closes the window.
  page.on('dialog', (asked) => asked.dismiss());
  const browser = await page.context().newCDPSession(page);
  // Page.close of the DevTools protocol runs the page's beforeunload handlers, as a host closing
  // the window would; Playwright's own page.close skips them by default.
  await browser.send('Page.close');
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await page.getByRole('heading', { name: 'Playlist (3)' }).waitFor();
  // Staying only takes the question away and decides nothing, so a second attempt has to ask
  // again.
  await browser.send('Page.close');
  // A script may close only what a script has opened.
  await page.evaluate('window.close = () => Object.assign(globalThis, { hasClosed: true })');
  await page.getByRole('button', { name: 'Close anyway' }).click();
  await page.waitForFunction('globalThis.hasClosed');
});
