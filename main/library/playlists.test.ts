/*
 * Tests the playlist channels from a page's request down to the database. The handlers are
 * registered once for all tests, while each test starts on a new database with the same four
 * songs. Dealing, song edits and PDF exports are imitated by writing their time stamps straight
 * into the tables, and the result is mostly read as the label cardStatus gives a listed playlist.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { cardStatus } from '../../lib/common/library/card-status.ts';
import type { PlaylistSave } from '../../lib/common/library/playlist.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { row, rows, run } from '../database/index.ts';
import { registerLibrary } from './index.ts';

registerLibrary();
const page = openPage();
beforeEach(() => {
  openTestDatabase();
  // One-letter ids let a string such as 'cab' stand for a whole list of songs.
  for (const id of ['a', 'b', 'c', 'd']) run('INSERT INTO videos (id, filename, title) VALUES (?, ?, ?)', id, id, id);
});

const save = async (songs: string, changes: Partial<PlaylistSave> = {}) => {
  // 'cab' becomes c at 0, a at 10 and b at 20, so a song that moves gets another start time too.
  const videos = Array.from(songs, (videoId, index) => ({ videoId, startTime: index * 10 }));
  const saved = await page.ask('save-playlist', { isEdit: false, id: null, name: 'Friday', videos, ...changes });
  assert.ok(saved.success);
  return saved.playlistId;
};
const songsOf = async (id: string) =>
  (await page.ask('get-playlist', id))?.videos.map(({ videoId }) => videoId).join('');
/**
 * Reads from the list, not from get-playlist, because only the list carries the card count and the
 * comparison with song edits.
 */
const labelOf = async (id: string) => {
  const playlist = (await page.ask('get-playlists')).find((listed) => listed.id === id);
  assert.ok(playlist);
  return cardStatus(playlist).label;
};
/** As dealing a deck leaves the playlist. */
const dealCards = (id: string, at: string) =>
  run(
    'UPDATE playlists SET cardsUpdated = 1, cardsGeneratedAt = ?, staleWarningDismissedAt = NULL WHERE id = ?',
    at,
    id,
  );
const editSong = (id: string, at: string) => run('UPDATE videos SET updatedAt = ? WHERE id = ?', at, id);
/**
 * The padding to two digits keeps the stamps in order when compared as text: hour(3) is
 * 2030-01-01T03:00:00.000Z.
 */
const hour = (hours: number) => `2030-01-01T${String(hours).padStart(2, '0')}:00:00.000Z`;

test('a playlist keeps the order of its last save', async () => {
  const id = await save('cab');
  assert.equal(await songsOf(id), 'cab');
  await page.ask('add-playlist-video', { playlistId: id, videoId: 'd' });
  assert.equal(await songsOf(id), 'cabd');
  // An edit deletes all song rows and writes them anew, so the order of the new rows is the order
  // of the playlist.
  await save('dbca', { isEdit: true, id });
  assert.equal(await songsOf(id), 'dbca');
  const [playlist] = await page.ask('get-playlists');
  assert.deepEqual([playlist?.songCount, playlist?.cardCount, playlist?.grid_size], [4, 0, 4]);
});

test('only another set of songs makes the cards wrong', async () => {
  const id = await save('abc');
  assert.equal(await labelOf(id), 'Regenerate');
  dealCards(id, hour(1));
  // Order, start times and name differ and a stands there twice, but the set is still a, b and c,
  // so cardsUpdated stays 1.
  await save('cbaa', { isEdit: true, id, name: 'Saturday' });
  assert.equal(await labelOf(id), 'Up to date');
  await save('abd', { isEdit: true, id });
  assert.equal(await labelOf(id), 'Regenerate');
  dealCards(id, hour(1));
  await page.ask('update-playlist', { id, name: 'Saturday' });
  assert.equal(await labelOf(id), 'Regenerate');
});

test('a save that names an unknown song changes nothing', async () => {
  const id = await save('abc');
  // The rename, the deletion and the rows for a and b come before the refused x; the transaction
  // takes them all back.
  await assert.rejects(save('abx', { isEdit: true, id, name: 'Other' }), /FOREIGN KEY/);
  // Here the new playlist's own row has to vanish as well, which is why one name is left below.
  await assert.rejects(save('x'), /FOREIGN KEY/);
  assert.equal(await songsOf(id), 'abc');
  assert.deepEqual(rows('SELECT name FROM playlists'), [{ name: 'Friday' }]);
});

test('printed cards are out of date from a song edit to the next deck, PDF or dismissal', async () => {
  const [first, second, old] = [await save('ab'), await save('bc'), await save('ab')];
  dealCards(first, hour(2));
  dealCards(second, hour(2));
  // This deck has no time of dealing, so no later edit can make it count as outdated.
  run('UPDATE playlists SET cardsUpdated = 1 WHERE id = ?', old);
  editSong('b', hour(1));
  const labels = async () => [await labelOf(first), await labelOf(second), await labelOf(old)];
  assert.deepEqual(await labels(), ['Up to date', 'Up to date', 'Up to date']);
  // All three playlists hold b, now edited at 3, after the decks dealt at 2.
  editSong('b', hour(3));
  assert.deepEqual(await labels(), ['Reprint PDFs', 'Reprint PDFs', 'Up to date']);
  run('UPDATE playlists SET pdfExportedAt = ? WHERE id = ?', hour(4), first);
  assert.deepEqual(await labels(), ['Up to date', 'Reprint PDFs', 'Up to date']);
  // A dismissal is stamped with the real time, so an edit in 2030 would still be later than it.
  // Moving b to 2020 leaves the edit of c, made just now, as the one newer than the deck of 2021.
  run('UPDATE videos SET updatedAt = ? WHERE id = ?', '2020', 'b');
  editSong('c', new Date().toISOString());
  dealCards(second, '2021');
  assert.equal(await labelOf(second), 'Reprint PDFs');
  assert.deepEqual(await page.ask('dismiss-stale-card-warning', second), { success: true });
  assert.equal(await labelOf(second), 'Up to date');
  // No row has this id, so the update changes 0 rows and reports no success.
  assert.deepEqual(await page.ask('dismiss-stale-card-warning', 'gone'), { success: false });
});

test('a copy has the songs and the deck, not the games or the issued cards', async () => {
  const id = await save('cab');
  dealCards(id, hour(1));
  run('UPDATE playlists SET is_demo = 1, grid_size = 5, batchSize = 7 WHERE id = ?', id);
  run("INSERT INTO cards (id, playlistId, grid, cardNumber, issued) VALUES ('card', ?, '[]', 1, 1)", id);
  assert.deepEqual(await page.ask('duplicate-playlist', { id, newName: 'friday' }), { success: true });
  const [source, copy] = await page.ask('get-playlists');
  assert.ok(source && copy);
  const { id: copyId, createdAt, updatedAt } = copy;
  // Compares the whole listed row, counts and card stamps included: a column added to playlists
  // must be copied too, or be excepted here.
  assert.deepEqual(copy, { ...source, id: copyId, createdAt, updatedAt, name: 'friday', is_demo: 0 });
  assert.equal(await songsOf(copyId), 'cab');
  assert.equal(row<{ issued: number }>('SELECT issued FROM cards WHERE playlistId = ?', copyId)?.issued, 0);
  // The copy named 'friday' was accepted beside 'Friday', so only a name equal in its capitals as
  // well is refused.
  assert.deepEqual(await page.ask('duplicate-playlist', { id, newName: 'Friday' }), {
    success: false,
    message: 'A playlist named "Friday" already exists.',
  });
  assert.equal((await page.ask('duplicate-playlist', { id: 'gone', newName: 'New' })).success, false);
});
