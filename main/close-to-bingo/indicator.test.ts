/*
 * Plays small games against a test database and checks which cards the indicator lists, in which
 * group and state. The helpers write cards, players and claims straight into tables, while songs
 * and settings go through the channels that the registered modules answer. Most results are read
 * directly with readBingoIndicator; the last test instead watches what is pushed to the console.
 * The current phone game lives in memory as well as in a table, so both are reset before each
 * test.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { setImmediate as nextTurn } from 'node:timers/promises';
import type { BingoIndicatorSummary } from '../../lib/common/game/close-to-bingo.ts';
import { openConsole } from '../../test/support/console.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { insertRow, run } from '../database/index.ts';
import { announce } from '../events.ts';
import { beginDigitalGame, ensureCurrentGame, forgetDigitalGame, registerGame } from '../game/index.ts';
import { noteBingoIndicatorWin, registerPlay } from '../play/index.ts';
import { registerCloseToBingo } from './index.ts';
import { readBingoIndicator } from './indicator.ts';

registerGame();
registerPlay();
registerCloseToBingo();
const { ask } = openPage();

const read = () => readBingoIndicator() as BingoIndicatorSummary;

/** A card of 4 x 4 by its top rows, a letter a song; "." is a song that never plays. */
const addCard = (cardNumber: number, ...rows: string[]) => {
  // Missing rows are filled with dots and the result is cut at four, so 'abcd' alone gives one row
  // that can be won and three that cannot. The texts start with "Old" to differ from the "New"
  // titles in the videos table.
  const grid = [...rows, '....', '....', '....', '....']
    .slice(0, 4)
    .map((row) => [...row].map((id) => ({ id, title: `Old ${id}`, artist: 'Old' })));
  insertRow('cards', { id: `card ${cardNumber}`, playlistId: 'hits', cardNumber, grid: JSON.stringify(grid) });
};

/**
 * Each letter is one song. They are awaited one by one, so the round stores them in the order
 * written.
 */
const play = async (songs: string) => {
  for (const videoId of songs) await ask('add-to-played', { videoId });
};

/**
 * The indicator takes the game itself from memory but its players and calls from tables by the
 * game's id, so both sides must exist. The returned object is the live one: a test that changes it
 * changes what the next read sees.
 */
const startPhoneGame = (playlistId: string, playedVideos: string) => {
  insertRow('digital_games', { id: 'phones', playlistId, gameCode: 'ABCD' });
  const game = beginDigitalGame({ id: 'phones', code: 'ABCD', playlistId, playlistName: '' });
  game.playedVideos.push(...playedVideos);
  return game;
};
const addPlayer = (name: string, cards: number[], status = 'accepted') =>
  insertRow('players', {
    id: name,
    gameId: 'phones',
    name,
    status,
    requestedCards: 1,
    issuedCards: JSON.stringify(cards),
  });

const claim = (name: string, card: number, claimed_at: string, released_at: string | null = null) => {
  // The pass may exist already, because one player can claim several cards or the same card
  // repeatedly. The claim's own id includes its time, so that such repeats stay separate rows.
  run(
    `INSERT OR IGNORE INTO player_passes (id, code, display_name, created_at, updated_at) VALUES (?1, ?1, ?1, '', '')`,
    name,
  );
  const id = `${name} ${card} ${claimed_at}`;
  insertRow('paper_card_claims', {
    id,
    pass_id: name,
    game_history_id: ensureCurrentGame(),
    card_number: card,
    claimed_at,
    released_at,
  });
};

beforeEach(async () => {
  openTestDatabase();
  forgetDigitalGame();
  // The PDF is a day younger than the cards, so the deck counts as printed unless a test moves one
  // of the dates.
  insertRow('playlists', { id: 'hits', name: 'Hits', cardsGeneratedAt: '2026-01-02', pdfExportedAt: '2026-01-03' });
  run(`UPDATE game_settings SET current_playlist_id = 'hits'`);
  // The artist is null on purpose: the current title replaces the one on the card, while the
  // card's artist stays.
  for (const id of 'abcdefgh') insertRow('videos', { id, filename: `${id}.mp4`, title: `New ${id}`, artist: null });
  await ask('clear-game-tables');
});

test('every card that is close to a win is listed once, as the kind that it is', async () => {
  // Under a horizontal win, card 7 lacks two squares and is listed nowhere. Card 2 has two rows
  // that each lack one, yet adds only 1 to oneToGoCount.
  addCard(1, 'abcd');
  addCard(2, 'abc.', 'abce');
  addCard(3, 'abcd');
  addCard(4, 'abce', 'abcf');
  addCard(5, 'abcd');
  addCard(6, 'abch');
  addCard(7, 'ab..');
  addCard(8, 'abcd');
  run(`INSERT INTO cards (id, playlistId, cardNumber, grid) VALUES ('damaged', 'hits', 9, '{')`);
  // The phone game has heard a, b and c, while the round below also gets d. So 'abcd' is one short
  // on a phone (cards 1 and 8) and complete on paper (cards 3 and 5).
  startPhoneGame('hits', 'abc');
  addPlayer('Sam', [4, 8]);
  addPlayer('', [1]);
  // A removed player no longer holds card 5, so it turns up among the possible paper cards.
  addPlayer('Gone', [5], 'removed');
  claim('Kim', 3, '2026');
  // Card 4 is also on Sam's phone, and the phone comes first: it must not appear again under Kim.
  claim('Kim', 4, '2026');
  claim('Kim', 6, '2026');
  await play('abcd');

  const needs = (...songs: string[]) => songs.map((id) => ({ id, title: `New ${id}`, artist: 'Old' }));
  assert.deepEqual(read(), {
    phones: {
      bingo: [],
      oneToGo: [
        { cardNumber: 1, name: 'A player', needs: needs('d') },
        { cardNumber: 4, name: 'Sam', needs: needs('e', 'f') },
        { cardNumber: 8, name: 'Sam', needs: needs('d') },
      ],
    },
    claimed: {
      bingo: [{ cardNumber: 3, name: 'Kim', late: false, state: 'not-checked' }],
      oneToGo: [{ cardNumber: 6, name: 'Kim', late: false, needs: needs('h') }],
    },
    possible: { bingo: [{ cardNumber: 5, confirmed: false }], oneToGoCount: 1 },
    anyBingo: true,
    paperHidden: false,
  });

  // Without paper only the phones are left, and those are merely one song away, so anyBingo falls
  // back to false.
  await ask('update-game-settings', { bingo_indicator_paper: 0 });
  const { claimed, possible, anyBingo, paperHidden, phones } = read();
  assert.deepEqual([claimed, possible, anyBingo, paperHidden], [{ bingo: [], oneToGo: [] }, null, false, true]);
  assert.equal(phones.oneToGo.length, 3);

  await ask('update-game-settings', { current_playlist_id: null });
  assert.equal(readBingoIndicator(), null);
});

test('phone cards stand by what the host has to do, and a game of another deck or one that ended has none', async () => {
  for (let card = 1; card <= 5; card += 1) addCard(card, 'abcd');
  // The song a is in the list twice, which must not disturb the count.
  const game = startPhoneGame('hits', 'abcda');
  addPlayer('Sam', [1, 4]);
  addPlayer('Kim', [2, 3, 5]);
  // A call belongs to the player, not just to the card: Kim calls on card 3, and card 5 becomes
  // "called" too. Card 2 is also Kim's, but a confirmed win outranks the call.
  insertRow('bingo_calls', { id: 'call', gameId: 'phones', playerId: 'Kim', cardNumber: 3, timeCalled: '' });
  noteBingoIndicatorWin(2, 'horizontal', null, 'digital');
  // A paper win says nothing about the phone card of the same number, so card 1 stays
  // "not-called".
  noteBingoIndicatorWin(1, 'horizontal', null, 'paper');
  const states = () => read().phones.bingo.map(({ cardNumber, state }) => `${cardNumber} ${state}`);
  assert.deepEqual(states(), ['1 not-called', '4 not-called', '3 called', '5 called', '2 confirmed']);

  game.relayEnded = true;
  assert.deepEqual(states(), []);
  // The relay is switched back on first, so that the other playlist alone must empty the list.
  Object.assign(game, { relayEnded: false, playlistId: 'other' });
  assert.deepEqual(states(), []);
});

test('a win is confirmed for its pattern, until a new round or its game is deleted', async () => {
  addCard(1, 'abcd');
  addCard(2, 'abcd');
  claim('Kim', 1, '2026');
  await play('abcd');
  const confirmed = () => {
    const { claimed, possible } = read();
    return [claimed.bingo[0]?.state, possible?.bingo[0]?.confirmed];
  };
  noteBingoIndicatorWin(1, '', undefined, 'paper');
  noteBingoIndicatorWin(Number.NaN, 'horizontal', null, 'paper');
  // Card 2 is confirmed by a stored win, card 1 by a note in memory. The end of this test depends
  // on that difference.
  insertRow('wins', {
    id: 'win',
    game_history_id: ensureCurrentGame(),
    card_number: 2,
    pattern_type: 'horizontal',
    source: 'paper',
    datetime: '',
    created_at: '',
  });
  assert.deepEqual(confirmed(), ['confirmed', true]);

  // The pattern is the first two squares of the top row, which 'abcd' fills. Both cards therefore
  // still win, and only the confirmation can change.
  const mask = (id: string) => {
    insertRow('custom_patterns', { id, name: id, grid: JSON.stringify([[true, true], [], [], []]) });
    return ask('update-game-settings', { winning_pattern_type: 'custom', custom_pattern_id: id });
  };
  await mask('corner');
  assert.deepEqual(confirmed(), ['not-checked', false]);
  noteBingoIndicatorWin(1, 'custom', 'corner', 'paper');
  assert.deepEqual(confirmed(), ['confirmed', false]);
  // The same squares under another id: a custom win is matched by the pattern's id, not by its
  // shape.
  await mask('edge');
  assert.deepEqual(confirmed(), ['not-checked', false]);

  await ask('update-game-settings', { winning_pattern_type: 'horizontal' });
  assert.deepEqual(confirmed(), ['confirmed', true], 'the pattern left selected from before does not count');
  // The notes go with the round, so card 1 must be checked again. The row in wins is still there,
  // so card 2 stays confirmed.
  announce('round-changed', 'game-deleted');
  assert.deepEqual(confirmed(), ['not-checked', true]);
});

test('a card taken after the first song is late, one that was sent again is not', async (context) => {
  context.mock.timers.enable({ apis: ['Date'], now: new Date('2026-06-01T20:00:00Z') });
  for (let card = 1; card <= 4; card += 1) addCard(card, 'abcd');
  const at = (minute: number) => `2026-06-01T20:0${minute}:00.000Z`;
  // The first song plays at 20:02, so a card held since 20:01 is in time and one taken at 20:03 is
  // late.
  context.mock.timers.setTime(Date.parse(at(2)));
  await play('abcd');
  // Each claim starts at the very moment the one before was released, so they count as one, held
  // since 20:01.
  claim('Sent again', 1, at(1), at(3));
  claim('Sent again', 1, at(3), at(4));
  claim('Sent again', 1, at(4));
  // Here a minute lies between release and new claim. The earlier claim no longer helps, and 20:04
  // is after the first song.
  claim('Given back', 2, at(1), at(3));
  claim('Given back', 2, at(4));
  claim('New', 3, at(3));
  claim('Early', 4, at(1));
  const late = () => read().claimed.bingo.flatMap(({ late, name }) => (late ? [name] : []));
  assert.deepEqual(late(), ['Given back', 'New']);
});

test('printed cards count from the first that was handed out, once a PDF shows them', async () => {
  for (let card = 1; card <= 4; card += 1) addCard(card, 'abcd');
  await play('abcd');
  const possible = () => read().possible?.bingo.map(({ cardNumber }) => cardNumber);
  assert.deepEqual(possible(), [1, 2, 3, 4]);
  await ask('update-game-settings', { paper_cards_from: 3 });
  assert.deepEqual(possible(), [3, 4]);
  // The cards are now from 4 January and the PDF from 3 January, so nothing shows that this deck
  // was printed.
  run(`UPDATE playlists SET cardsGeneratedAt = '2026-01-04'`);
  assert.equal(possible(), undefined, 'the PDF is of the deck before');
  noteBingoIndicatorWin(4, 'full', null, 'paper');
  assert.deepEqual(possible(), [3, 4], 'a card that the host has confirmed is on paper');
  announce('round-changed', 'new-round');
  // With no generation date to compare, having been exported is enough.
  run(`UPDATE playlists SET cardsGeneratedAt = NULL`);
  assert.deepEqual(possible(), [3, 4]);

  // One card fewer changes the key of the deck kept in memory, which forces a new read.
  run('DELETE FROM cards WHERE cardNumber = 4');
  assert.deepEqual(possible(), [3], 'the deck is read again when it is another');
  run(`DELETE FROM cards`);
  // The rows are aaa, bbb and ccc, all complete with the songs played, so only the size can keep
  // this card out.
  const small = [...'abc'].map((id) => [{ id }, { id }, { id }]);
  insertRow('cards', { id: 'small', playlistId: 'hits', cardNumber: 5, grid: JSON.stringify(small) });
  assert.equal(possible(), undefined, 'cards of 3 x 3 are for phones');
});

test('the console hears of a change once, and again when its panel opens', async () => {
  const { pushes } = await openConsole();
  // The indicator runs a turn after the change, hence the wait. Taking the pushes out of the list
  // makes each call report only what is new since the last one.
  const told = async () => {
    await nextTurn();
    return pushes
      .splice(0)
      .filter(({ channel }) => channel === 'bingo-indicator-changed')
      .map(({ values: [summary] }) => (summary as BingoIndicatorSummary).anyBingo);
  };
  // Drops what the setup itself has pushed.
  await told();
  addCard(1, 'abcd');
  await play('abc');
  assert.deepEqual(await told(), [false]);
  // Nothing differs in the summary, so ten touches push nothing.
  for (let touch = 0; touch < 10; touch += 1) announce('round-changed');
  assert.deepEqual(await told(), []);
  await play('d');
  assert.deepEqual(await told(), [true]);
  // Asking forgets what was pushed last, so the same summary is sent once more.
  assert.equal((await ask('get-bingo-indicator'))?.anyBingo, true);
  assert.deepEqual(await told(), [true]);
});
