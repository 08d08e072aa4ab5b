/*
 * Drives Demo Night through its channels, as a page would, against a store that the tests control,
 * and then looks at the answers, the rows and the files. Content is set with fillStore and
 * putSong, faults are set by request path, meanwhile.onRequest acts in the middle of a request,
 * and asked lists the paths that were requested. The channels are registered once for all tests,
 * so everything they share is reset before each one. A recurring check is that an installation
 * which does not finish leaves no rows, only whole tracks that the next one can use.
 */
import assert from 'node:assert/strict';
import { existsSync, mkdirSync, readdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, test } from 'node:test';
import type { DemoNightProgress } from '../../lib/common/demo-night/demo-night.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import {
  asked,
  fillStore,
  meanwhile,
  putSong,
  SONGS,
  sandbox,
  songName,
  trackPath,
} from '../../test/support/demo-night.ts';
import { chooseLibrary, library, openTestLibrary, put, sound } from '../../test/support/media-library.ts';
import { openPage } from '../../test/support/page.ts';
import { testFolder } from '../../test/support/user-data.ts';

/**
 * Loaded here and not with the imports above, so that all of those, the test support included,
 * have run before these modules do.
 */
const { row, rows, run } = await import('../database/index.ts');
const { registerDemoNight, removeUnfinishedTracks } = await import('./index.ts');

const folder = join(testFolder, 'Demo Night');
/**
 * In track order, counted from 1. The numbers in the names have two digits, so sorting the folder
 * gives the same order, and a slice from the front stands for the first tracks.
 */
const SONG_NAMES = Array.from({ length: SONGS }, (_, index) => songName(index + 1));

registerDemoNight();
const { ask, pushes } = openPage();
// Silences the console for the whole run, since many cases here fail by design.
Object.assign(console, { log: () => {}, error: () => {} });

beforeEach(() => {
  openTestDatabase();
  openTestLibrary();
  fillStore();
  rmSync(folder, { recursive: true, force: true });
  sandbox.switches.faults = {};
  meanwhile.onRequest = undefined;
  // The arrays are emptied in place: others hold the same ones and go on adding to them.
  asked.length = 0;
  pushes.length = 0;
});

/**
 * A folder that does not exist counts as empty. Unfinished downloads would be listed too, so
 * comparing with the track names also shows that none is left.
 */
const files = () => (existsSync(folder) ? readdirSync(folder).sort() : []);

const counts = () =>
  row<
    Record<'playlists' | 'songs' | 'cards', number>
  >(`SELECT (SELECT count(*) FROM playlists) AS playlists, (SELECT count(*) FROM videos) AS songs,
    (SELECT count(*) FROM cards) AS cards`);
const NOTHING = { playlists: 0, songs: 0, cards: 0 };

const addOwnPlaylist = (songId: string) => {
  run(`INSERT INTO playlists (id, name, createdAt, updatedAt) VALUES ('own', 'Friday', '', '')`);
  run(`INSERT INTO playlist_videos (id, playlistId, videoId) VALUES ('entry', 'own', ?)`, songId);
};

test('Demo Night is offered until the host says no, and the offer itself writes nothing', async () => {
  // Without the row, the status has to manage on its own; a read that created the row would show
  // up below.
  run('DELETE FROM general_settings');
  const { installed, dismissed, gameReady } = await ask('demo-night-status');
  assert.deepEqual({ installed, dismissed, gameReady }, { installed: false, dismissed: false, gameReady: false });
  assert.deepEqual(rows('SELECT * FROM general_settings'), []);
  await ask('demo-night-dismiss');
  assert.equal((await ask('demo-night-status')).dismissed, true);
});

test('an installation makes a playlist with its cards; later ones fetch what is missing or damaged, and nothing else', async () => {
  // The name is taken in another case, which is enough to make the new playlist 'Demo Night (2)'.
  run(`INSERT INTO playlists (id, name, createdAt, updatedAt) VALUES ('own', 'demo night', '', '')`);
  // Two requests at once share one installation: both get the very same answer object, not merely
  // an equal one.
  const [first, second] = await Promise.all([ask('demo-night-install'), ask('demo-night-install')]);
  assert.equal(first, second);
  assert.ok(first.success);
  const { playlistId, playlistName, missingFiles, installing } = first;
  assert.deepEqual([playlistName, missingFiles, installing], ['Demo Night (2)', 0, false]);

  const songs = rows(
    `SELECT filename, title, artist, duration, startTime FROM playlist_videos JOIN videos ON videos.id = videoId
     WHERE playlistId = ? ORDER BY playlist_videos.rowid`,
    playlistId,
  );
  assert.equal(songs.length, SONGS);
  // Song number n lasts 10 + n seconds, so the third, at index 2, lasts 13.
  assert.deepEqual(songs[2], { filename: songName(3), title: 'Song 03', artist: 'Band', duration: 13, startTime: 0 });
  assert.deepEqual(row('SELECT grid_size, has_free_space, cardsUpdated FROM playlists WHERE is_demo = 1'), {
    grid_size: 4,
    has_free_space: 0,
    cardsUpdated: 1,
  });
  const progress = pushes.flatMap(({ channel, values }) =>
    channel === 'demo-night-progress' ? (values as [DemoNightProgress]) : [],
  );
  // The first report comes before any track is done; the last must have reached both the number of
  // songs and the total of bytes.
  assert.equal(progress[0]?.done, 0);
  const { done, doneBytes, totalBytes } = progress.at(-1) as DemoNightProgress;
  assert.deepEqual([done, doneBytes], [SONGS, totalBytes]);

  const before = counts();
  rmSync(join(folder, songName(1)));
  // Zeros of the same length as the real song. The status reports only the deleted file as
  // missing, while the installation below notices the damage as well and fetches both.
  writeFileSync(join(folder, songName(2)), Buffer.alloc(sound(12).length));
  assert.equal((await ask('demo-night-status')).missingFiles, 1);
  asked.length = 0;
  assert.ok((await ask('demo-night-install')).success);
  assert.deepEqual(asked, ['/demo-night/manifest', trackPath(1), trackPath(2)]);
  // The second installation repairs files only: the playlist, its songs and its cards are not made
  // again.
  assert.deepEqual(counts(), before);
});

test('an installation that fails tells why, and leaves nothing but whole files', async () => {
  // The third track, so that two whole ones are already in the folder when the fault strikes.
  const track = trackPath(3);
  // Swaps the song only when it is requested. By then the list has been sent, so the download no
  // longer agrees with it; a song put there earlier would be listed as it is.
  const change = (content: Buffer) => () => {
    meanwhile.onRequest = (path) => path === track && putSong(3, content);
  };
  const damaged = sound(13);
  // One byte differs and the length does not, so only a check of the content can find it.
  damaged.writeUInt8(1, damaged.length - 1);
  const listFails = (fault: (typeof sandbox.switches.faults)[string]) => () => {
    sandbox.switches.faults['/demo-night/manifest'] = fault;
  };
  // The last number says how many tracks stay in the folder: 0 when the list already fails, 2 when
  // the third track does, and all of them when the trouble comes after the downloads, with a song
  // that has no duration or with settings that allow no cards.
  const cases: [fault: () => void, message: RegExp, whole: number][] = [
    [listFails({ status: 503 }), /^The Demo Night track list is unavailable \(503\)\. Try again later\.$/, 0],
    [listFails('redirect'), /^The Demo Night track list is unavailable \(404\)/, 0],
    [listFails('endless'), /^The server sent more than this app will read\.$/, 0],
    [() => putSong(4, Buffer.alloc(0)), /^Demo Night track 4 has an impossible size\.$/, 0],
    [change(damaged), /^Band - Song 03\.mp4 arrived damaged\. Try again\.$/, 2],
    [change(sound(12)), /^Band - Song 03\.mp4 arrived damaged\. Try again\.$/, 2],
    [change(sound(14)), /^Band - Song 03\.mp4 is larger than expected\.$/, 2],
    [
      () => (sandbox.switches.faults[track] = { status: 404 }),
      /^Band - Song 03\.mp4 could not be downloaded \(404\)\.$/,
      2,
    ],
    [() => (sandbox.switches.faults[track] = 'redirect'), /^Band - Song 03\.mp4 could not be downloaded\. Check/, 2],
    [() => (sandbox.switches.faults[track] = 'cut'), /^Band - Song 03\.mp4 could not be downloaded\. Check/, 2],
    [() => (sandbox.switches.faults[track] = 'drop'), /^Band - Song 03\.mp4 could not be downloaded\. Check/, 2],
    [() => putSong(5, Buffer.from('no song')), /^No duration found/, SONGS],
    [() => run('UPDATE card_generation_settings SET number_of_cards = 0'), /^.*Card Settings/, SONGS],
  ];
  for (const [fault, message, whole] of cases) {
    // Each round needs the same clean store and folder as a new test. The database is not opened
    // anew, so a case that changes it, like the one about the number of cards, also affects the
    // cases after it.
    fillStore();
    rmSync(folder, { recursive: true, force: true });
    sandbox.switches.faults = {};
    meanwhile.onRequest = undefined;
    // Comes after the reset, which would otherwise undo it.
    fault();
    const answer = await ask('demo-night-install');
    // A success or a cancellation has no message to compare and becomes an empty text, which
    // matches none of the patterns.
    assert.match((!answer.success && !answer.canceled && answer.message) || '', message);
    assert.deepEqual(counts(), NOTHING, String(message));
    assert.deepEqual(files(), SONG_NAMES.slice(0, whole), String(message));
  }
});

test('a cancelled installation creates nothing, whenever it is called off, and the next one goes on from there', async () => {
  // Cancels from within the request for the given path. That path never gets an answer, so nothing
  // but the cancellation can end the installation.
  const cancelAt = (wanted: string) => {
    meanwhile.onRequest = (path) => path === wanted && ask('demo-night-cancel');
  };
  // Called off at the list, in the middle and at the last track. The folder is not cleared in
  // between, so each round goes on from the tracks of the one before, and in the end only the last
  // is missing.
  for (const path of ['/demo-night/manifest', trackPath(5), trackPath(SONGS)]) {
    sandbox.switches.faults = { [path]: 'silence' };
    cancelAt(path);
    assert.deepEqual(await ask('demo-night-install'), { success: false, canceled: true });
    assert.deepEqual(counts(), NOTHING);
  }
  assert.deepEqual(files(), SONG_NAMES.slice(0, -1));
  // A killed one has no time to clean up.
  writeFileSync(join(folder, '.Band - Song 17.mp4.1234.part'), 'half');
  // Removes the half file written above and must leave the whole tracks alone.
  removeUnfinishedTracks();
  assert.deepEqual(files(), SONG_NAMES.slice(0, -1));

  sandbox.switches.faults = {};
  meanwhile.onRequest = undefined;
  asked.length = 0;
  assert.ok((await ask('demo-night-install')).success);
  // The list is fetched anew, but of the tracks only the one that never arrived.
  assert.deepEqual(asked, ['/demo-night/manifest', trackPath(SONGS)]);
});

test("the host's own song of the same name plays in Demo Night, unless its file is gone for good", async () => {
  const own = (id: string, filename: string) =>
    run(`INSERT INTO videos (id, filename, title, folder) VALUES (?, ?, 'Mine', '80s')`, id, filename);
  const isDemo = () => rows("SELECT id, filename, is_demo FROM videos WHERE title = 'Mine' ORDER BY id");
  const lower = songName(1).toLowerCase();

  // Two songs of the host in the same folder, their names differing from the tracks' only in case.
  // The file of 'here' exists, that of 'lost' does not.
  own('here', lower);
  own('lost', songName(2).toUpperCase());
  put(`80s/${lower}`);
  assert.ok((await ask('demo-night-install')).success);
  // 'here' stays the host's own and is used as it is. 'lost' keeps its id, but now points to the
  // downloaded track and counts as a demo song.
  assert.deepEqual(isDemo(), [
    { id: 'here', filename: lower, is_demo: 0 },
    { id: 'lost', filename: songName(2), is_demo: 1 },
  ]);
  // The two rows were reused and not doubled, so there are as many songs as tracks.
  assert.equal(counts()?.songs, SONGS);

  openTestDatabase();
  chooseLibrary(library);
  // Now the whole library is out of reach, as when a drive is unplugged. The song's file may come
  // back, so its row must not be taken over, unlike that of 'lost'.
  renameSync(library, `${library} on a stick`);
  own('away', songName(2));
  assert.ok((await ask('demo-night-install')).success);
  assert.deepEqual(isDemo(), [{ id: 'away', filename: songName(2), is_demo: 0 }]);
  rmSync(`${library} on a stick`, { recursive: true });
});

test('a removal takes the games, the songs and the files of Demo Night, and nothing that the host uses', async () => {
  const answer = await ask('demo-night-install');
  assert.ok(answer.success);
  run(
    "INSERT INTO game_history (id, datetime, playlistId) VALUES ('game', '2026-01-02T20:00:00.000Z', ?)",
    answer.playlistId,
  );
  run("INSERT INTO player_passes (id, code, display_name, created_at, updated_at) VALUES ('ann', 'A', 'Ann', '', '')");
  run(
    "INSERT INTO attendance (id, pass_id, game_history_id, datetime, created_at) VALUES ('a', 'ann', 'game', '', '')",
  );
  // Track 4 is also in a playlist of the host, so its row and its file have to survive the first
  // removal.
  const kept = row<{ id: string }>('SELECT id FROM videos WHERE filename = ?', songName(4))?.id ?? '';
  addOwnPlaylist(kept);
  const outside = join(testFolder, 'A - B.mp4');
  writeFileSync(outside, 'mine');
  // Marked as a demo song, but its filename leads out of the Demo Night folder. The removal may
  // delete the row, but not the file it points to.
  run(`INSERT INTO videos (id, filename, title, is_demo) VALUES ('stray', '../A - B.mp4', 'Stray', 1)`);

  // While the playlist is loaded for play, the removal is refused; it has to be unloaded first.
  run('UPDATE game_settings SET current_playlist_id = ?', answer.playlistId);
  const refused = await ask('demo-night-remove');
  assert.match((!refused.success && refused.message) || '', /^Demo Night is loaded on Play Game\./);
  run('UPDATE game_settings SET current_playlist_id = NULL');
  const before = counts();
  // The preview counts what would be lost, here one game and one player who attended it, and
  // changes nothing.
  assert.deepEqual(await ask('demo-night-remove', { preview: true }), {
    success: true,
    preview: true,
    games: 1,
    players: 1,
  });
  assert.deepEqual(counts(), before);

  const removed = await ask('demo-night-remove');
  assert.ok(removed.success && !removed.preview);
  // The answer names the host's playlists that kept a song. A removal also counts as a no to the
  // offer.
  assert.deepEqual([removed.keptSongs, removed.keptIn, removed.dismissed], [1, ['Friday'], true]);
  assert.deepEqual(counts(), { playlists: 1, songs: 1, cards: 0 });
  assert.deepEqual(rows('SELECT id FROM game_history UNION ALL SELECT id FROM attendance'), []);
  assert.deepEqual(files(), [songName(4)]);
  assert.ok(existsSync(outside));

  // Nothing of the host's uses track 4 any more, so a second removal takes it as well, and then
  // the folder itself, even with something else in it.
  run("DELETE FROM playlists WHERE id = 'own'");
  mkdirSync(join(folder, 'anything'));
  await ask('demo-night-remove');
  assert.deepEqual(counts(), NOTHING);
  assert.equal(existsSync(folder), false);
});

test('Demo Night is not removed while it is being installed', async () => {
  meanwhile.onRequest = async () => {
    // Cleared at the first request, so that the removal is tried once and not again for every
    // track.
    meanwhile.onRequest = undefined;
    const refused = await ask('demo-night-remove');
    assert.deepEqual(refused, { success: false, message: 'Demo Night is still installing. Cancel it first.' });
    assert.equal((await ask('demo-night-status')).installing, true);
  };
  assert.ok((await ask('demo-night-install')).success);
  // The refused removal has not disturbed the installation, and its end is reported as such.
  assert.equal((await ask('demo-night-status')).installing, false);
});
