/*
 * Follows songs from a playlist through the queue into the played songs, by asking the handlers as
 * a page does. Each test starts with an opened test database and one playlist, hits, which addSong
 * fills. Variables of the modules, such as the time of the first song, are not reset with the
 * database, so a test that depends on them has to clear the round itself.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { row, rows, run } from '../database/index.ts';
import { registerGame, tonightsGame } from '../game/index.ts';
import { recordWin } from '../participation/index.ts';
import { registerPlay } from './index.ts';
import { roundFirstSongAt } from './round.ts';

registerGame();
registerPlay();
const { ask } = openPage();

/**
 * The song is inserted only once, but each call adds a playlist entry, so calling twice with one
 * id puts the song in the playlist twice.
 */
const addSong = (id: string, startTime = 0, title = `Song ${id}`) => {
  run(`INSERT OR IGNORE INTO videos (id, filename, title, folder) VALUES (?, ?, ?, '80s')`, id, `${id}.mp4`, title);
  run(
    `INSERT INTO playlist_videos (id, playlistId, videoId, startTime) VALUES (hex(randomblob(8)), 'hits', ?, ?)`,
    id,
    startTime,
  );
};
const queued = async () => (await ask('get-current-queue')).map(({ videoId }) => videoId).join(' ');

// Shuffling is off so that tests can expect an exact order. The demo mark on the playlist returns
// in the milestone's detail, and /music begins the expected video paths.
beforeEach(() => {
  openTestDatabase();
  run(`INSERT INTO playlists (id, name, is_demo) VALUES ('hits', 'Hits', 1)`);
  run(`UPDATE game_settings SET current_playlist_id = 'hits', auto_shuffle_playlist = 0`);
  run(`INSERT INTO general_settings (file_library_directory, player_identity_enabled) VALUES ('/music', 1)`);
});

test('a playlist is queued in its order, a song twice only for its two starts', async (context) => {
  const warnings = context.mock.method(console, 'warn', () => {});
  // Five entries make four songs: a appears twice with start 0 and is merged into its first place,
  // while c keeps both 0 and 12.5. That gives c a c b.
  for (const [id, start] of [
    ['c', 0],
    ['a', 0],
    ['c', 12.5],
    ['b', 0],
    ['a', 0],
  ] as const)
    addSong(id, start);
  // An empty title keeps the song out of the queue and accounts for the one warning.
  addSong('blank', 0, '');
  await ask('populate-queue-from-playlist', 'hits');
  assert.equal(await queued(), 'c a c b');
  assert.equal(warnings.mock.callCount(), 1);
  const [first, , third] = await ask('get-current-queue');
  // The row's id is random, so it is compared with itself.
  assert.deepEqual(third, {
    id: third?.id,
    videoId: 'c',
    title: 'Song c',
    artist: 'Unknown Artist',
    startTime: 12.5,
    fullVideoPath: '/music/80s/c.mp4',
  });

  await ask('remove-from-queue', first?.id ?? '');
  assert.equal(await queued(), 'a c b');
  // The queue is rewritten in the order it is sent, so a c b reversed is read back as b c a.
  await ask('sync-queue', (await ask('get-current-queue')).toReversed());
  assert.equal(await queued(), 'b c a');
});

test('a shuffled queue holds every song, in orders of their own', async () => {
  run('UPDATE game_settings SET auto_shuffle_playlist = 1');
  // With 40 songs, two equal shuffles are so unlikely that three different orders can be demanded.
  const songs = Array.from({ length: 40 }, (_, index) => `${index}`);
  for (const song of songs) addSong(song);
  const orders = new Set<string>();
  for (let filling = 0; filling < 3; filling += 1) {
    await ask('populate-queue-from-playlist', 'hits');
    const order = await queued();
    orders.add(order);
    // Sets compare which songs are there and leave their order aside.
    assert.deepEqual(new Set(order.split(' ')), new Set(songs));
  }
  assert.equal(orders.size, 3);
});

test('a game that is played past midnight is one game of its evening; taken up on another day it is another', async (context) => {
  // A time written without a zone is read as local time, so midnight falls where the test expects
  // it in any time zone.
  const itIs = (local: string) => context.mock.timers.setTime(new Date(local).getTime());
  // Only the date is mocked; timers go on running normally.
  context.mock.timers.enable({ apis: ['Date'] });
  itIs('2026-12-04T23:50');
  const start = () => ask('record-game-history', 'hits');
  const nights = () =>
    rows<{ night: string }>('SELECT gig_date AS night FROM wins ORDER BY rowid').map((win) => win.night);
  const win = (cardNumber: number) =>
    recordWin({
      passId: null,
      game: tonightsGame(),
      cardNumber,
      source: 'paper',
      patternType: 'full',
      customPatternId: null,
    });
  const { id } = await start();
  addSong('a');
  await ask('add-to-played', { videoId: 'a' });
  // Twenty minutes on, the date is another but the round still runs, so the win and the game's
  // record stay with the evening of the 4th.
  itIs('2026-12-05T00:10');
  win(7);
  assert.equal((await start()).id, id);
  assert.deepEqual(nights(), ['2026-12-04']);

  // The played song was never cleared, yet this is a new evening. The win already counts for the
  // 5th before the game is started again.
  itIs('2026-12-05T20:00');
  win(7);
  assert.notEqual((await start()).id, id);
  assert.deepEqual(nights(), ['2026-12-04', '2026-12-05']);
});

test('a queue that cannot be written leaves the one before', async () => {
  addSong('a');
  await ask('populate-queue-from-playlist', 'hits');
  const [song] = await ask('get-current-queue');
  assert.ok(song);
  // The second song is in no library row and is refused, after the old queue was deleted and the
  // first song written. The transaction takes both back.
  await assert.rejects(ask('sync-queue', [song, { ...song, videoId: 'gone' }]));
  assert.equal(await queued(), 'a');
});

test('a round remembers its songs, its first moment and its fifth song', async (context) => {
  context.mock.method(console, 'error', () => {});
  for (const id of ['a', 'b']) addSong(id);
  const milestones = () => rows<{ name: string; detail: string }>('SELECT name, detail FROM usage_milestones');
  // The time of the first song may be left from an earlier test; clearing the round sets it to
  // null.
  await ask('clear-game-tables');
  assert.deepEqual(await ask('add-to-played', { videoId: '' }), { error: 'Missing videoId' });
  assert.equal(roundFirstSongAt(), null);
  // The insert throws before the songs are counted, so no first moment is noted.
  await assert.rejects(ask('add-to-played', { videoId: 'gone' }));
  assert.equal(roundFirstSongAt(), null, 'a song that was refused begins nothing');

  await ask('add-to-played', { videoId: 'a', startTime: 3 });
  const begun = roundFirstSongAt();
  assert.ok(begun);
  // The same song counts each time it is played: with a this makes four, one short of the
  // milestone.
  for (const title of ['Two', 'Three', 'Four']) await ask('add-to-played', { videoId: 'b', title, artist: 'B' });
  assert.deepEqual(milestones(), []);
  await ask('add-to-played', { videoId: 'b' });
  assert.deepEqual(milestones(), [{ name: 'game_played', detail: '{"demo":true}' }]);
  assert.equal(roundFirstSongAt(), begun);

  const played = await ask('get-current-played');
  // Newest first, so the song played first, a, stands last, at index 4.
  assert.deepEqual(
    played.map(({ title }) => title),
    ['Unknown Title', 'Four', 'Three', 'Two', 'Unknown Title'],
  );
  assert.deepEqual([played[4]?.artist, played[4]?.startTime], ['Unknown Artist', 3]);

  // Fills the queue so that clearing has something to remove there too; the songs in the library
  // must survive it.
  await ask('populate-queue-from-playlist', 'hits');
  await ask('clear-game-tables');
  assert.equal(roundFirstSongAt(), null);
  assert.deepEqual([await ask('get-current-queue'), await ask('get-current-played')], [[], []]);
  assert.ok(row('SELECT 1 FROM videos'));
});
