/** A night with a phone game: the playlist with its deck, the host's page, and players who are in. */
import './user-data.ts';

import assert from 'node:assert/strict';
import { afterEach, beforeEach } from 'node:test';
import { closeConnection, rows, run } from '../../main/database/index.ts';
import { registerGame } from '../../main/game/index.ts';
import { registerPhoneGame } from '../../main/phone-game/index.ts';
import { openTestDatabase } from './database.ts';
import { openPage } from './page.ts';
import { CODE, openPhone, openTestWay } from './socket-phones.ts';
import { testFolder } from './user-data.ts';

/** A song that only this card has, at this place. */
const songAt = (card: number, row: number, column: number) => `${card}-${row}-${column}`;

export const songsOfRow = (card: number, row: number) => [0, 1, 2].map((column) => songAt(card, row, column));

const gridOf = (card: number) =>
  [0, 1, 2].map((row) => songsOfRow(card, row).map((id) => ({ id, title: `Song ${id}`, artist: 'Band' })));

/** Loads the playlist "Hits" with so many cards of 3 x 3. */
export const loadPlaylist = (cards = 10) => {
  run(`INSERT INTO playlists (id, name) VALUES ('hits', 'Hits')`);
  run(`UPDATE game_settings SET current_playlist_id = 'hits'`);
  for (let number = 1; number <= cards; number++) {
    run(
      `INSERT INTO cards (id, playlistId, grid, cardNumber) VALUES (?, 'hits', ?, ?)`,
      `card${number}`,
      JSON.stringify(gridOf(number)),
      number,
    );
  }
};

/** The room has heard a song: the round has begun. */
export const playSong = () => {
  run(`INSERT INTO videos (id, filename, title) VALUES ('song', 'song.mp4', 'Song')`);
  run(`INSERT INTO played_videos (id, videoId, title, artist) VALUES ('first', 'song', 'Song', 'Band')`);
};

/** Leaves the same playlist in a user-data folder, for an application that is started on it. */
export const keepPlaylist = (): string => {
  openTestDatabase();
  loadPlaylist();
  closeConnection();
  return testFolder;
};

/** The host's page. */
export const host = openPage();

/** Gives every test of the file a new database and a phone game that has just opened. */
export const playEveryTest = () => {
  registerGame();
  registerPhoneGame(openTestWay);
  beforeEach(async () => {
    openTestDatabase();
    loadPlaylist();
    assert.deepEqual(await host.ask('start-digital-game', 'hits'), { success: true, code: CODE });
  });
  afterEach(() => host.ask('reset-digital-state', 'hits'));
};

/** A phone whose page is on the screen; it has heard nothing but the settings. */
export const arrive = async () => {
  const phone = openPhone();
  assert.deepEqual(
    (await phone.news()).map(([event]) => event),
    ['settings'],
  );
  return phone;
};

export const newestPlayer = () => rows<{ id: string }>('SELECT id FROM players ORDER BY rowid').at(-1)?.id ?? '';

/** A player with the lowest free cards, whose phone has heard everything. */
export const seat = async ({
  cards = 2,
  ...changes
}: {
  cards?: number;
  name?: string;
  passCode?: string;
  protocol?: number;
} = {}) => {
  const phone = await arrive();
  await phone.say('join-request', { name: 'Sam', cards, code: CODE, protocol: 2, ...changes });
  const playerId = newestPlayer();
  assert.deepEqual(await host.ask('approve-player', { playerId, approve: true }), { success: true });
  await phone.news();
  return { ...phone, playerId };
};
