/*
 * Tests dealing, storing, listing and showing cards, mostly through the messages a page sends,
 * with a test database opened before each test. The handlers are registered once for all tests, so
 * state outside the database, such as a running phone game or the deckChanges counter, carries
 * over and has to be reset or compared by the tests themselves. The helpers work on one playlist,
 * 'party': addPlaylist fills it, generate asks for its deck and deck reads the stored cards back.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { CardGrid } from '../../lib/common/cards/grid.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { insertRow, row, rows, run, transaction } from '../database/index.ts';
import { on } from '../events.ts';
import { beginDigitalGame, ensureCurrentGame, forgetDigitalGame, registerGame } from '../game/index.ts';
import { registerPlay } from '../play/index.ts';
import { registerCards, withCurrentSongTextAll } from './index.ts';

registerCards();
registerGame();
registerPlay();
/**
 * Not reset between tests, so a test has to compare it with the value it found at its start.
 */
let deckChanges = 0;
on('round-changed', () => {
  deckChanges += 1;
});
const page = openPage();
beforeEach(openTestDatabase);

const addPlaylist = (songCount: number) => {
  // The dismissed warning is set beforehand so that a test can see a new deck clear it.
  run("INSERT INTO playlists (id, name, staleWarningDismissedAt) VALUES ('party', 'Party', '2020')");
  for (let i = 0; i < songCount; i += 1) {
    const id = `song-${i}`;
    run(
      'INSERT INTO videos (id, filename, title, artist) VALUES (?, ?, ?, ?)',
      id,
      `${id}.mp4`,
      `Title ${i}`,
      `Artist ${i}`,
    );
    run('INSERT INTO playlist_videos (id, playlistId, videoId) VALUES (?, ?, ?)', `in-${i}`, 'party', id);
  }
};

/**
 * Reads the cards of every playlist, and throws on a grid that is not valid JSON.
 */
const deck = () =>
  rows<{ id: string; cardNumber: number; issued: number; grid: string }>('SELECT * FROM cards ORDER BY cardNumber').map(
    (card) => ({ ...card, grid: JSON.parse(card.grid) as CardGrid }),
  );

const generate = (gridSize?: number, hasFreeSpace?: boolean) =>
  page.ask('generate-cards', { playlistId: 'party', gridSize, hasFreeSpace });

/**
 * Writes past the check in the settings message, so that impossible counts such as 0 and 1001 can
 * reach the dealing.
 */
const setCardCount = (count: number) => run('UPDATE card_generation_settings SET number_of_cards = ?', count);

test('cards that players hold stay until the round is over; those of another playlist can be made', async () => {
  const playOnPhones = (playlistId: string) =>
    beginDigitalGame({ id: 'phones', code: 'ABCD', playlistId, playlistName: '' });
  const load = (id: string | null) => page.ask('update-game-settings', { current_playlist_id: id });
  const playSong = () => page.ask('add-to-played', { videoId: 'song-1', title: '', artist: '' });
  // A claim needs a game to belong to, so ensureCurrentGame supplies one although no song has been
  // played.
  const claimCard = () => {
    insertRow('player_passes', { id: 'sam', code: 'sam', display_name: 'Sam', created_at: '', updated_at: '' });
    const claim = { id: 'claim', pass_id: 'sam', card_number: 7, claimed_at: '' };
    insertRow('paper_card_claims', { ...claim, game_history_id: ensureCurrentGame() });
  };
  // Clearing the tables ends the round; loading null then leaves no playlist selected, as the
  // message about claimed cards asks.
  const stopGame = async () => {
    await page.ask('clear-game-tables');
    await load(null);
  };
  const onPhones = 'A phone game is running. Stop it first, then generate the cards.';
  const onPaper = 'A round has begun, and players hold its cards. Stop it on Play Game first, then generate the cards.';
  const claimed =
    'Players have claimed cards for the next game. Choose "Select playlist…" on Play Game first, then generate the cards.';
  // The phone game is not stopped but moved to the other playlist, which shows that it blocks only
  // the deck its players hold.
  const rounds: [begin: () => unknown, end: () => unknown, message: string][] = [
    [() => playOnPhones('party'), () => playOnPhones('other'), onPhones],
    [playSong, stopGame, onPaper],
    [claimCard, stopGame, claimed],
  ];
  for (const [begin, end, message] of rounds) {
    // beforeEach runs once for the whole test, so each round opens its own database. The phone
    // game is not kept there and has to be forgotten separately.
    openTestDatabase();
    forgetDigitalGame();
    addPlaylist(16);
    insertRow('playlists', { id: 'other', name: 'Other' });
    await load('party');
    // Having the playlist loaded is no obstacle by itself; the same request is refused once the
    // round has begun.
    assert.deepEqual(await generate(4), { success: true });
    const before = deck();
    await begin();
    assert.deepEqual(await generate(4), { success: false, message });
    assert.deepEqual(deck(), before);
    await end();
    assert.deepEqual(await generate(4), { success: true });
  }
  forgetDigitalGame();
  // Now the song is played with the other playlist loaded, so the deck of 'party' may be replaced
  // in the middle of a round.
  await load('other');
  await playSong();
  assert.deepEqual(await generate(4), { success: true });
  await stopGame();
});

test('a deck with just enough songs holds every song on every card', async () => {
  addPlaylist(24);
  // Lists song-0 a second time with another start time. It must still count as one song, or a card
  // could hold it twice.
  run("INSERT INTO playlist_videos (id, playlistId, videoId, startTime) VALUES ('again', 'party', 'song-0', 30)");
  // A song without a title must not be dealt. Were it counted, there would be 25 songs for 24
  // squares and some cards would miss a real one.
  insertRow('videos', { id: 'untitled', filename: 'untitled.mp4', title: '' });
  insertRow('playlist_videos', { id: 'untitled', playlistId: 'party', videoId: 'untitled' });
  const changesBefore = deckChanges;
  assert.deepEqual(await generate(5, true), { success: true });
  assert.equal(deckChanges, changesBefore + 1);
  const cards = deck();
  assert.deepEqual(
    cards.map(({ cardNumber }) => cardNumber),
    Array.from({ length: 100 }, (_, i) => i + 1),
  );
  for (const { grid, issued } of cards) {
    assert.equal(issued, 0);
    assert.deepEqual(grid[2]?.[2], { id: '__free__', title: '★', artist: '' });
    // A 5×5 card has 25 squares. With 25 different ids, one of them the free square, the other 24
    // must be the playlist's 24 songs.
    assert.equal(new Set(grid.flat().map(({ id }) => id)).size, 25);
    assert.ok(grid.flat().every(({ title }) => title));
  }
  const playlist = row('SELECT cardsUpdated, staleWarningDismissedAt, grid_size, has_free_space FROM playlists');
  assert.deepEqual(playlist, { cardsUpdated: 1, staleWarningDismissedAt: null, grid_size: 5, has_free_space: 1 });
  const stamp = row<{ at: string }>('SELECT cardsGeneratedAt AS at FROM playlists')?.at ?? '';
  // Parsing the stamp and formatting it again gives the same text only if it was stored in full
  // ISO form.
  assert.equal(new Date(stamp).toISOString(), stamp);
});

test('columns follow the titles byte by byte, and no size means 4 x 4', async () => {
  addPlaylist(16);
  run("UPDATE videos SET title = 'Zebra' WHERE id = 'song-3'");
  run("UPDATE videos SET title = 'apple' WHERE id = 'song-0'");
  assert.deepEqual(await generate(), { success: true });
  for (const { grid } of deck()) {
    // Byte order puts capitals before small letters: the fourteen "Title …" songs come first, then
    // "Zebra", then "apple". In columns of four, places 13 to 16 form the last one, so both belong
    // there. Ignoring case would put "apple" in the first column.
    const lastColumn = grid.map((cells) => cells[3]?.title);
    assert.ok(lastColumn.includes('Zebra') && lastColumn.includes('apple'));
  }
});

test('a refusal leaves the old deck and its marks untouched', async () => {
  // 23 songs are enough for the 16 squares of a 4×4 deck, but one short of a 5×5 card with a free
  // square and two short of one without.
  addPlaylist(23);
  await generate(4);
  const before = [deck(), rows('SELECT * FROM playlists')];
  // The 4×4 rows have enough songs, so the card count alone is at fault there. The sizes -1 and
  // 4.5 are truthy and so do not fall back to 4 as a missing size does.
  const refusals: [size: number, free: boolean, cards: number, message: RegExp][] = [
    [5, true, 100, /^Playlist must have at least 24 unique songs to generate 5×5★ cards\.$/],
    [5, false, 100, /^Playlist must have at least 25 unique songs to generate 5×5 cards\.$/],
    [4, false, 0, /^The number of cards must be a whole number from 1 to 1000\./],
    [4, false, 1001, /from 1 to 1000/],
    [-1, false, 100, /from 3×3 to 6×6/],
    [4.5, false, 100, /from 3×3 to 6×6/],
  ];
  for (const [size, free, cards, message] of refusals) {
    setCardCount(cards);
    const answer = await generate(size, free);
    assert.ok(!answer.success);
    assert.match(answer.message ?? '', message);
  }
  // The playlist rows are compared too, so a refusal that changed the grid size or a stamp would
  // show.
  assert.deepEqual([deck(), rows('SELECT * FROM playlists')], before);
});

test('a deck that fails half way leaves the old one, also inside a larger transaction', async () => {
  addPlaylist(16);
  await generate(4);
  const before = deck();
  // Refuses the card numbered 50, so a deck of 100 breaks off part of the way through.
  run(`CREATE TRIGGER fail BEFORE INSERT ON cards WHEN NEW.cardNumber = 50
       BEGIN SELECT RAISE(ABORT, 'disk full'); END`);
  await assert.rejects(generate(4), /disk full/);
  // The inner transaction fails and its error is caught, after which the outer one carries on. The
  // rename must survive while the inner work is undone.
  transaction(() => {
    run("UPDATE playlists SET name = 'Renamed'");
    assert.throws(() =>
      transaction(() => run("INSERT INTO cards (id, playlistId, grid, cardNumber) VALUES ('x', 'party', '', 50)")),
    );
  });
  assert.deepEqual(deck(), before);
  assert.equal(row<{ name: string }>('SELECT name FROM playlists')?.name, 'Renamed');
});

test('playlists are listed with their decks, and a new grid asks for a new deck', async () => {
  addPlaylist(16);
  await generate(4);
  const [listed] = await page.ask('get-playlists-with-cards');
  assert.deepEqual(listed, {
    id: 'party',
    name: 'Party',
    playlistUpdated: null,
    cardsUpdated: 1,
    grid_size: 4,
    has_free_space: 0,
    cardCount: 100,
    songsEditedSinceCards: 0,
  });
  const wider = { playlistId: 'party', gridSize: 5, hasFreeSpace: true };
  assert.deepEqual(await page.ask('update-playlist-grid', wider), { success: true });
  const [changed] = await page.ask('get-playlists-with-cards');
  // The new grid size resets cardsUpdated to 0, but the 100 old cards stay and are still counted.
  assert.deepEqual(changed, { ...listed, cardsUpdated: 0, grid_size: 5, has_free_space: 1 });
  // An unknown playlist is answered with success as well, not with an error.
  assert.deepEqual(await page.ask('update-playlist-grid', { ...wider, playlistId: 'gone' }), { success: true });
});

test('card settings keep the system fonts and refuse an impossible number of cards', async () => {
  const settings = await page.ask('get-card-generation-settings');
  const sent = {
    ...settings,
    number_of_cards: 150,
    display_option: 'Title Only',
    title_font: 'Comic',
    title_font_size: 30,
  };
  await page.ask('update-card-generation-settings', sent);
  // The font and its size are missing here on purpose: those sent are ignored, and the stored ones
  // stay.
  const saved = { ...settings, number_of_cards: 150, display_option: 'Title Only' };
  assert.deepEqual(await page.ask('get-card-generation-settings'), saved);
  for (const count of [0, 1001, 1.5, Number.NaN]) {
    await assert.rejects(
      page.ask('update-card-generation-settings', { ...saved, number_of_cards: count }),
      /from 1 to 1000/,
    );
  }
  assert.deepEqual(await page.ask('get-card-generation-settings'), saved);
  // Without a settings row the message still answers, with 100 cards as the default.
  run('DELETE FROM card_generation_settings');
  assert.equal((await page.ask('get-card-generation-settings')).number_of_cards, 100);
});

test('cards show the wording of today', async () => {
  addPlaylist(2);
  const cell = (id: string, title = 'Old', artist: string | null = 'Old') => ({ id, title, artist });
  const grid = [
    [cell('song-0'), cell('song-1')],
    [cell('gone'), cell('__free__', '★', '')],
  ];
  run("UPDATE videos SET title = 'New', artist = NULL WHERE id = 'song-0'");
  run("UPDATE videos SET title = 'Old', artist = 'Old' WHERE id = 'song-1'");
  // Has a length but no rows, so it stands for a grid that cannot be walked through; the very same
  // object must come back.
  const damaged = { length: 4000 } as unknown as CardGrid;
  const [fresh, kept] = withCurrentSongTextAll([grid, damaged]);
  // The artist of song-0 is now NULL, and the expected cell keeps 'Old' from the card: a missing
  // artist does not erase the printed one. The second row holds a deleted song and the free
  // square, and both keep their text.
  assert.deepEqual(fresh, [[cell('song-0', 'New'), cell('song-1')], grid[1]]);
  // The grid passed in must not be changed; the new wording goes into a copy.
  assert.equal(grid[0]?.[0]?.title, 'Old');
  assert.equal(kept, damaged);

  run(`INSERT INTO cards (id, playlistId, cardNumber, grid) VALUES ('card', 'party', 7, ?)`, JSON.stringify(grid));
  run(`INSERT INTO cards (id, playlistId, cardNumber, grid) VALUES ('damaged', 'party', 8, '[[{')`);
  const card = (cardNumber: number) => page.ask('get-card-by-number', { playlistId: 'party', cardNumber });
  assert.deepEqual(JSON.parse((await card(7))?.grid ?? ''), fresh);
  // Text that cannot be parsed is answered as stored, without an error.
  assert.equal((await card(8))?.grid, '[[{');
  assert.equal(await card(9), undefined);
});
