/*
 * Follows a seat through its whole life: asked for, approved or denied, resumed, removed, and
 * accepted automatically. Phones act over their connections and the host through its window
 * channels, both against one database that some tests alter directly to set up rare states. Most
 * checks compare the exact events a phone heard, in order, because the phone page depends on that
 * order. `phone.news()` hands over what came in since the last look, so skipping a call changes
 * what the next one returns.
 */
import assert from 'node:assert/strict';
import { type TestContext, test } from 'node:test';
import { OLD_PAGE_MESSAGE } from '../../lib/common/phone-game/messages.ts';
import { toldTo, windowOf } from '../../test/support/desktop.ts';
import { arrive, host, newestPlayer, playEveryTest, playSong, songsOfRow } from '../../test/support/phone-night.ts';
import { CODE, type Phone, sentWith } from '../../test/support/socket-phones.ts';
import { row, rows, run } from '../database/index.ts';

playEveryTest();
const { ask, tell } = host;

const eventsOf = (heard: readonly (readonly unknown[])[]) => heard.map(([event]) => event);

/**
 * A complete request for two cards. A change set to `undefined` overrides the default, which is
 * how the tests below leave a field out.
 */
const request = (changes: object = {}) => ({
  name: 'Sam',
  cards: 2,
  code: CODE,
  deviceId: 'sam',
  protocol: 2,
  ...changes,
});
const join = (phone: Phone, changes: object = {}) => phone.say('join-request', request(changes));

const answer = (playerId: string, approve = true) => ask('approve-player', { playerId, approve });

test('a player joins, plays and comes back: the phone hears everything in the order it relies on', async () => {
  const phone = await arrive();
  const [{ playerId }] = sentWith(await join(phone), 'request-pending');
  assert.deepEqual(await join(phone), [['request-pending', { playerId }]], 'a second try finds the same seat');
  assert.deepEqual(await ask('get-pending-players'), [{ playerId, name: 'Sam', cards: 2 }]);
  assert.deepEqual(toldTo('requests', 'new-player-request'), [{ playerId, name: 'Sam', cards: 2 }]);
  assert.equal(windowOf('requests')?.focused, 0, 'the keyboard stays with the console');

  for (const song of ['one', 'two', 'one']) await tell('song-played', song);
  // Reads away what the three songs sent, so that `welcome` below holds nothing but the answer to
  // the approval.
  await phone.news();
  // The first song of card 1 gets its title in `videos` before the approval. The hand sent
  // afterwards must carry it, so titles are looked up when cards are sent.
  run(
    `INSERT INTO videos (id, filename, title, artist) VALUES (?, 'a.mp4', 'Renamed', 'Band')`,
    songsOfRow(1, 0)[0] ?? '',
  );
  assert.deepEqual(await answer(playerId), { success: true });
  assert.deepEqual(toldTo('requests', 'player-updated'), [{ playerId }]);
  const welcome = await phone.news();
  assert.deepEqual(eventsOf(welcome), ['cards', 'request-response', 'played-history']);
  const [{ playlistName, cards }] = sentWith(welcome, 'cards');
  assert.deepEqual([playlistName, ...cards.map(({ number }) => number)], ['Hits', 1, 2]);
  assert.equal(cards[0]?.grid[0]?.[0]?.title, 'Renamed');
  assert.deepEqual(sentWith(welcome, 'request-response'), [{ status: 'accepted', playerId, playerName: 'Sam' }]);
  const [played, reveal, unmarked] = sentWith(welcome, 'played-history');
  // The history keeps repeats and order, so `one` stands in it twice, while `reveal` has one key
  // per song.
  assert.deepEqual([played, unmarked, Object.keys(reveal)], [['one', 'two', 'one'], [], ['one', 'two']]);

  // An accepted seat is answered with its cards straight away; `request-pending` is for seats that
  // still wait.
  assert.deepEqual(eventsOf(await join(phone)), ['cards', 'request-response', 'played-history']);
  const other = await arrive();
  // Another connection takes up the seat with its id and the game code. It hears the settings
  // first, so the cards are at index 1 here and at index 0 in `welcome`.
  const resumed = await other.say('resume-session', { playerId, gameCode: CODE, protocol: 2 });
  assert.deepEqual(eventsOf(resumed), ['settings', 'cards', 'request-response', 'played-history']);
  assert.deepEqual(resumed[1], welcome[0], 'the same hand');
  assert.equal(row<{ count: number }>('SELECT count(*) AS count FROM players')?.count, 1);
});

test('only the exact seat of this game is taken up again', async () => {
  const phone = await arrive();
  await join(phone);
  const playerId = newestPlayer();
  const resume = (changes: object) =>
    phone.say('resume-session', { playerId, gameCode: CODE, protocol: 2, ...changes });
  const noGame = [['resume-failed', { message: 'Game not active or invalid code' }]];
  const noPlayer = [['resume-failed', { message: 'Player not found' }]];
  // Resuming compares the code exactly, whereas a join request turns it into capitals first, as a
  // test below shows.
  assert.deepEqual(await resume({ gameCode: CODE.toLowerCase() }), noGame);
  assert.deepEqual(await resume({ gameCode: undefined }), noGame);
  assert.deepEqual(await resume({ playerId: 'nobody' }), noPlayer);
  assert.deepEqual(await resume({ playerId: { toString: 1 } }), noPlayer);
  assert.deepEqual((await resume({})).at(-1), ['request-pending', { playerId }]);

  assert.deepEqual(await answer(playerId, false), { success: true });
  const denied = ['request-response', { status: 'denied', playerId, playerName: 'Sam' }];
  assert.deepEqual(await phone.news(), [denied]);
  // The denied row stays, so a phone that reloads learns the verdict again instead of hearing that
  // it is unknown.
  assert.deepEqual((await resume({})).at(-1), denied);

  // `heldSeat` looks for pending and accepted seats alone, so after a denial the same device gets
  // a new row and a new id.
  await join(phone);
  const next = newestPlayer();
  assert.notEqual(next, playerId, 'who was denied asks anew');
  await answer(next);
  await phone.news();
  assert.deepEqual(await ask('remove-digital-player', { playerId: next }), { success: true });
  assert.deepEqual(await phone.news(), [['removed-by-host', { playerId: next }]]);
  assert.deepEqual(await resume({ playerId: next }), [['removed-by-host', { playerId: next }]]);
});

test('a request is read whatever a page sends, and a wrong code is told', async () => {
  const phone = await arrive();
  const noGame = { status: 'no_game', message: 'Could not join. Please try again.' };
  const invalid = { status: 'invalid_code', message: 'Invalid game code' };
  // A missing code reads as empty text and is simply wrong. A number or an object makes `textOf`
  // throw, which ends in the general failure message. Both happen before a row is inserted, hence
  // the count of zero below.
  const refused: [changes: object, answer: object][] = [
    [{ code: 'ZZ99' }, invalid],
    [{ code: undefined }, invalid],
    [{ code: 12 }, noGame],
    [{ deviceId: {} }, noGame],
  ];
  for (const [changes, answer] of refused) {
    assert.deepEqual(await join(phone, changes), [['request-response', answer]], JSON.stringify(changes));
  }
  assert.equal(rows('SELECT 1 FROM players').length, 0);

  // Names: 50 notes are cut to 40, each whole although it takes two places in memory, and blank or
  // non-text names become `Player`. Cards: 5 is lowered to the limit of 2, `many` is not a number
  // and gives 1, and 0 and -3 are raised to 1.
  const read: [changes: object, name: string, cards: number][] = [
    [{ code: CODE.toLowerCase(), name: `  ${'🎵'.repeat(50)}` }, '🎵'.repeat(40), 2],
    [{ name: '   ', cards: 5 }, 'Player', 2],
    [{ name: ['Sam'], cards: 'many' }, 'Player', 1],
    [{ name: '<b>Sam</b>', cards: 0 }, '<b>Sam</b>', 1],
    [{ cards: -3 }, 'Sam', 1],
  ];
  for (const [index, [changes, name, cards]] of read.entries()) {
    // A new connection and a new device id for each case. Otherwise `heldSeat` would return the
    // earlier seat, and `newestPlayer` would read the wrong request.
    const next = await arrive();
    assert.deepEqual(eventsOf(await join(next, { ...changes, deviceId: `phone ${index}` })), ['request-pending']);
    const seat = row<{ name: string; requestedCards: number }>('SELECT * FROM players WHERE id = ?', newestPlayer());
    assert.deepEqual([seat?.name, seat?.requestedCards], [name, cards]);
  }
});

test('a request is answered once, and never with fewer cards than asked for', async () => {
  // Leaves card 1 as the only free one, while the request is for two.
  run('UPDATE cards SET issued = 1 WHERE cardNumber > 1');
  const phone = await arrive();
  await join(phone);
  const playerId = newestPlayer();
  assert.deepEqual(await answer(playerId), { error: 'Not enough cards' });
  // Frees card 2 but makes its grid unreadable. Two cards are now free, so the count passes and
  // the failure comes later, while issuing. Card 1 must then be free again, and the request still
  // open.
  run(`UPDATE cards SET issued = 0, grid = '[damaged' WHERE cardNumber = 2`);
  assert.deepEqual(await answer(playerId), { error: 'The cards could not be issued. Try again.' });
  assert.equal(row<{ issued: number }>('SELECT issued FROM cards WHERE cardNumber = 1')?.issued, 0);
  // Sets 1 for card 2 and 0 for all others. The next two free cards are therefore 1 and 3, which
  // the stored `[1,3]` confirms.
  run('UPDATE cards SET issued = (cardNumber = 2)');
  assert.deepEqual(await answer(playerId), { success: true });
  assert.deepEqual(await answer(playerId), { error: 'That request has already been answered.' });
  assert.deepEqual(await answer('nobody'), { error: 'Player not found' });
  assert.equal(row<{ cards: string }>('SELECT issuedCards AS cards FROM players')?.cards, '[1,3]');
  assert.deepEqual(await ask('get-player-stats'), { accepted: 1, denied: 0, totalCards: 2 });
});

test('with auto-mark off a page of the first protocol is told to refresh, and keeps its seat', async () => {
  const phone = await arrive();
  await join(phone, { protocol: undefined });
  const playerId = newestPlayer();
  // The page joined while auto-mark was on, so it has a seat that its protocol can no longer
  // serve. Approving it now fails and leaves the request pending.
  await ask('update-game-settings', { digital_auto_mark: 0 });
  const refresh = ['request-response', { status: 'no_game', message: OLD_PAGE_MESSAGE }];
  const { error } = await answer(playerId);
  assert.match(error ?? '', /old copy of the game page/);
  assert.deepEqual((await phone.news()).at(-1), refresh);
  assert.deepEqual(await join(phone, { protocol: 1 }), [refresh]);
  assert.deepEqual(await phone.say('resume-session', { playerId, gameCode: CODE }), [refresh]);
  // The same seat is resumed by a newer page, whose protocol may come as text. That replaces the
  // protocol known for the phone, and the approval that failed before goes through.
  await phone.say('resume-session', { playerId, gameCode: CODE, protocol: '2' });
  assert.deepEqual(await answer(playerId), { success: true });
});

/** Whom the host removed in an earlier test is forgotten by then. */
const nextEvening = ({ mock }: TestContext) => mock.timers.enable({ apis: ['Date'], now: Date.now() + 24 * 3_600_000 });

test('auto accept lets each connection in once, before the first song, while a fifth of the deck is left', async (context) => {
  nextEvening(context);
  await ask('update-game-settings', { digital_auto_accept: 1 });
  const phones = [await arrive(), await arrive(), await arrive(), await arrive()];
  // The first two events tell the cases apart: a phone let in at once still hears
  // `request-pending` before its cards, because `join` sends it before it tries auto accept.
  const outcome = async (index: number, deviceId: string) =>
    eventsOf(await join(phones[index] as Phone, { deviceId })).slice(0, 2);
  const [in_, waits] = [['request-pending', 'cards'], ['request-pending']];
  assert.deepEqual(await outcome(0, 'a'), in_);
  // The new device id does not help: the seat is found by its connection, so one connection cannot
  // gather cards under several ids.
  assert.deepEqual(await outcome(0, 'b'), ['cards', 'request-response'], 'the same connection has its seat');
  for (const index of [1, 2]) assert.deepEqual(await outcome(index, `phone ${index}`), in_);
  // Three players hold two cards each. Taking one more out of the deck is enough to make the next
  // pair too many, which puts the boundary exactly here.
  run('UPDATE cards SET issued = 1 WHERE cardNumber = 7');
  assert.deepEqual(await outcome(3, 'last'), waits, 'a card too few would be left');
  run('UPDATE cards SET issued = 0 WHERE cardNumber = 7');

  playSong();
  assert.deepEqual(await outcome(3, 'late'), waits);
  // One song has been played and the limit is now two, so auto accept is open again. A fresh
  // connection is needed, since the fourth phone already has a waiting seat that a join would
  // merely find.
  await ask('update-game-settings', { digital_auto_accept_until: 'songs', digital_auto_accept_songs: 2 });
  const later = await arrive();
  assert.deepEqual(eventsOf(await join(later, { deviceId: 'later' })).slice(0, 2), in_);
});

test('once a player was removed, auto accept lets in only phones that have played tonight', async (context) => {
  nextEvening(context);
  await ask('update-game-settings', { digital_auto_accept: 1 });
  // Each try comes over a new connection, so the device id is all that can tell a regular from a
  // stranger.
  const outcome = async (deviceId: string) => eventsOf(await join(await arrive(), { deviceId })).includes('cards');
  assert.deepEqual([await outcome('regular'), await outcome('nuisance')], [true, true]);
  await ask('remove-digital-player', { playerId: newestPlayer() });
  // After the removal an unknown device has to wait as well, or the removed phone could return
  // under another id.
  assert.deepEqual([await outcome('nuisance'), await outcome('another name')], [false, false]);

  await ask('reset-digital-state', 'hits');
  await ask('start-digital-game', 'hits');
  // Seats are looked up within one game, so the regular's old seat is not found here. It is let in
  // for having played earlier this evening, and the removal outlives the reset too.
  assert.deepEqual([await outcome('nuisance'), await outcome('regular')], [false, true], 'also in the next game');
});
