/*
 * Plays bingo calls from both ends and checks what becomes of them: players made by `seat` send
 * calls over test phones, while the host checks calls and opens or closes windows through `ask`
 * and `tell`. Outcomes are read from the answers, from `news` for a phone, from `toldTo` for a
 * window and from the tables. `news` gives what has come since it was last read, so a bare `await
 * player.news()` drops earlier messages. `toldTo` adds up within a test, so counts are compared
 * with an earlier count or the last entry is taken.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setImmediate as nextTurn } from 'node:timers/promises';
import {
  CALL_LATE_MESSAGE,
  CALL_LOCKED_MESSAGE,
  CALL_REFRESH_MESSAGE,
  CALL_WAITING_MESSAGE,
} from '../../lib/common/phone-game/messages.ts';
import { openedWindows, toldTo, windowOf } from '../../test/support/desktop.ts';
import { arrive, host, playEveryTest, seat, songsOfRow } from '../../test/support/phone-night.ts';
import { CODE } from '../../test/support/socket-phones.ts';
import { row, rows, run } from '../database/index.ts';
import { currentDigitalGame } from '../game/index.ts';
import { answerRequest } from '../shell/channels.ts';
import { createMainWindow, registerWindows } from '../windows/index.ts';

registerWindows();
playEveryTest();
const { ask, tell } = host;
await createMainWindow();

type Player = Awaited<ReturnType<typeof seat>>;

/**
 * `ask` is the player's own here and hides the host's. The card and the protocol are of unknown
 * type so that a test can send wrong ones; protocol 1 plays an old page.
 */
const call = ({ ask, playerId }: Player, cardNumber: unknown, protocol: unknown = 2) =>
  ask('call-bingo', { playerId, cardNumber, protocol });

/**
 * Rows count from 0: row 0 of card 2 is the first line of its grid.
 */
const playRow = async (card: number, row: number) => {
  for (const song of songsOfRow(card, row)) await tell('song-played', song);
};

/** Lets the Bingo Calls window load and ask for its list, as its page does. */
const loadCalls = async () => {
  // A call opens the window without waiting for it, so a turn has to pass before it can be found.
  await nextTurn();
  const window = windowOf('bingo-calls');
  assert.ok(window);
  return answerRequest('get-bingo-calls', { window }, []);
};

/**
 * Goes by `rowid`, the order of arrival here, as two calls may bear the same millisecond.
 */
const waiting = () => rows<{ id: string; cardNumber: number }>('SELECT id, cardNumber FROM bingo_calls ORDER BY rowid');

/** What the host presses beside the only call that waits. */
const check = ({ playerId }: Player) => {
  const { id, cardNumber } = waiting()[0] ?? { id: '', cardNumber: 0 };
  return ask('check-bingo', { callId: id, playerId, cardNumber });
};

/**
 * A refused check has no `success` and gives undefined, not false. Comparing with false therefore
 * proves that the check was made and lost.
 */
const isWin = async (player: Player) => {
  const answer = await check(player);
  return answer.success && answer.isWin;
};

test('a call is taken from a card that the player holds, once', async () => {
  const player = await seat();
  const stranger = { ...player, playerId: 'nobody' };
  // The player holds cards 1 and 2, so 3 is not theirs, and '1' fails as text. The last entry
  // sends no data at all.
  const refusals: [unknown, unknown][] = [
    [await call(stranger, 1), 'Player not found'],
    [await call({ ...player, playerId: undefined } as never, 1), 'Player not found'],
    [await call(player, 3), 'Invalid card number'],
    [await call(player, '1'), 'Invalid card number'],
    [await player.ask('call-bingo'), 'Player not found'],
  ];
  for (const [answer, error] of refusals) assert.deepEqual(answer, { success: false, error });
  // Refused calls must not put the alert on the phones.
  assert.deepEqual(await player.news(), []);

  // The extra value after the data must not spoil the call.
  assert.deepEqual(await player.ask('call-bingo', { playerId: player.playerId, cardNumber: 2 }, 'more'), {
    success: true,
  });
  assert.deepEqual(await player.news(), [
    ['bingo-called', { message: 'Bingo has been called. Hold tight while we check' }],
  ]);
  assert.deepEqual(await call(player, 2), { success: true, duplicate: true });
  assert.deepEqual(await call(player, 1), { success: true }, 'another card is another call');
  const list = await ask('get-bingo-calls');
  assert.deepEqual(
    list.map(({ playerName, cardNumber, issuedCards }) => [playerName, cardNumber, issuedCards]),
    [
      ['Sam', 2, [1, 2]],
      ['Sam', 1, [1, 2]],
    ],
  );
  // As text, '2020' sorts before any time limit of today, so both rows grow old without a wait of
  // ten seconds.
  run(`UPDATE bingo_calls SET timeCalled = '2020'`);
  assert.deepEqual(await call(player, 2), { success: true }, 'ten seconds later it is a new call');
});

test('the host sees the verdict while the call waits, and it follows the songs', async () => {
  const player = await seat();
  await call(player, 1);
  assert.equal(((await loadCalls()) as unknown[]).length, 1);
  const [callId = ''] = waiting().map(({ id }) => id);
  // Verdicts are kept by call id and cover all the player's cards: the call names card 1, yet it
  // is card 2 that turns into a win.
  const verdict = (isWin: boolean) => ({
    [callId]: [
      { cardNumber: 1, isWin: false },
      { cardNumber: 2, isWin },
    ],
  });
  assert.deepEqual(await ask('get-bingo-call-verdicts'), verdict(false));
  await playRow(2, 1);
  await nextTurn();
  // This song changes no verdict, so the window must not be told a third time.
  await tell('song-played', 'elsewhere');
  await nextTurn();
  assert.deepEqual(
    toldTo('bingo-calls', 'bingo-call-verdicts'),
    [verdict(false), verdict(true)],
    'told of changes alone',
  );

  // Cards that cannot be read give the call a null verdict; the request itself must not fail.
  run(`UPDATE players SET issuedCards = '[damaged'`);
  assert.deepEqual(await ask('get-bingo-call-verdicts'), { [callId]: null });
});

test('a check judges every card, shows the winning one to the room and keeps one win', async () => {
  run(
    `INSERT INTO general_settings (player_identity_enabled, winner_video_file, winner_audio_file)
     VALUES (1, '/win.mp4', '/win.mp3')`,
  );
  await ask('start-game-window');
  const player = await seat({ cards: 2 });
  const { playerId } = player;
  // Adds card 3 to cards 1 and 2, so two winning rows can be played on cards that differ from the
  // one in the first call.
  await ask('change-player-cards', { playerId, add: 1 });
  await playRow(2, 0);
  await playRow(3, 0);
  await call(player, 1);
  await call(player, 2);
  await nextTurn();
  // Read before the check, which removes both calls although the host answers just the first.
  const calls = waiting();
  const answer = await check(player);
  const cards = [1, 2, 3].map((cardNumber) => ({ cardNumber, isWin: cardNumber > 1 }));
  assert.deepEqual(answer, {
    success: true,
    isWin: true,
    cardNumber: 2,
    cards,
    resultAudioFile: '/win.mp3',
    unseen: false,
  });

  const [shown] = toldTo('game-broadcast', 'show-card-overlay') as [{ grid: { id: string }[][]; cardNumber: number }];
  assert.deepEqual([shown.cardNumber, shown.grid[0]?.map(({ id }) => id)], [2, songsOfRow(2, 0)]);
  assert.deepEqual(toldTo('game-broadcast', 'play-overlay-video'), [{ path: '/win.mp4', startTime: 0 }]);
  assert.equal(toldTo('game-broadcast', 'hide-bingo-alert').length, 1);
  assert.equal(toldTo('index', 'pause-game').length, 1);
  assert.deepEqual(
    toldTo('bingo-calls', 'remove-bingo-call'),
    calls.map(({ id }) => id),
  );
  assert.deepEqual(waiting(), []);
  const wins = () => rows('SELECT card_number, pattern_type, source, pass_id FROM wins');
  // Cards 2 and 3 have both won, but a check keeps one win, for the first of them.
  assert.deepEqual(wins(), [{ card_number: 2, pattern_type: 'horizontal', source: 'digital', pass_id: null }]);

  await call(player, 3);
  const again = await check(player);
  assert.ok(again.success);
  // Card 3 counts as won before although no win was recorded for it, because the first check
  // confirmed all winning cards.
  assert.deepEqual(
    again.cards.map(({ wonBefore }) => wonBefore),
    [undefined, true, true],
    'the host reads that they have had their prize',
  );
  // With no fresh winner left, the check falls back to card 2, and recording that win again adds
  // no row.
  assert.equal(wins().length, 1, 'the same card on the same pattern');
  await ask('remove-digital-player', { playerId });
  const next = await seat({ cards: 2 });
  // Card 2 has won and is not dealt again in this game; cards 1 and 3 are free once their player
  // has gone.
  assert.deepEqual(
    JSON.parse(
      row<{ cards: string }>('SELECT issuedCards AS cards FROM players WHERE id = ?', next.playerId)?.cards ?? '',
    ),
    [1, 3],
  );
  await windowOf('game-broadcast')?.close();
});

test('a win counts together with the game, also when Player Passes came on after the cards were dealt', async () => {
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (0)');
  run(
    `INSERT INTO player_passes (id, code, display_name, created_at, updated_at) VALUES ('pass', 'ABCDEF', 'Sam', '', '')`,
  );
  const player = await seat({ cards: 2, passCode: 'ABCDEF' });
  // Turned on after the deal, so the attendance has to come from the check itself.
  run('UPDATE general_settings SET player_identity_enabled = 1');
  await playRow(1, 0);
  await call(player, 1);
  assert.ok(await isWin(player));
  assert.deepEqual(rows('SELECT pass_id, card_number FROM wins'), [{ pass_id: 'pass', card_number: 1 }]);
  // Counts both cards held, not just the one that won.
  assert.deepEqual(rows('SELECT pass_id, cards_played, source, playlist_name FROM attendance'), [
    { pass_id: 'pass', cards_played: 2, source: 'digital', playlist_name: 'Hits' },
  ]);
});

test('a check that cannot be made has no effect', async () => {
  const player = await seat();
  await call(player, 1);
  // Four attempts follow: an unknown call, damaged cards, a removed player and an ended relay.
  // Neither this count nor the waiting call may change through them.
  const before = toldTo('index', 'pause-game').length;
  const withdrawn = 'That call was withdrawn: the player is no longer holding those cards.';
  assert.equal(
    (await ask('check-bingo', { callId: 'gone', playerId: player.playerId, cardNumber: 1 })).error,
    withdrawn,
  );
  run(`UPDATE players SET issuedCards = '[damaged'`);
  await assert.rejects(check(player));
  run(`UPDATE players SET issuedCards = '[1]', status = 'removed'`);
  assert.equal((await check(player)).error, withdrawn);
  run(`UPDATE players SET status = 'accepted'`);
  if (currentDigitalGame) currentDigitalGame.relayEnded = true;
  assert.match((await check(player)).error ?? '', /^The digital game was disconnected/);
  assert.deepEqual(Object.values(await ask('get-bingo-call-verdicts')), [null]);
  assert.equal(waiting().length, 1);
  assert.equal(toldTo('index', 'pause-game').length, before);
});

test('with auto-mark off a wrong call waits for the next song, and only its player hears of it', async () => {
  await ask('update-game-settings', { digital_auto_mark: 0 });
  const [player, other] = [await seat(), await seat({ name: 'Alex' })];
  assert.deepEqual(await call(player, 1, 1), { success: false, refresh: true, error: CALL_REFRESH_MESSAGE });
  await call(player, 1);
  // Whether a second call has to wait also depends on the calls window having loaded.
  await loadCalls();
  assert.deepEqual(await call(player, 2), {
    success: true,
    duplicate: true,
    waiting: true,
    message: CALL_WAITING_MESSAGE,
  });
  await player.news();
  await other.news();
  const refused = (locked: boolean) => [
    'call-refused',
    { locked, message: locked ? CALL_LOCKED_MESSAGE : CALL_LATE_MESSAGE },
  ];

  assert.equal(await isWin(player), false);
  assert.deepEqual(await player.news(), [refused(true)]);
  assert.deepEqual(await other.news(), []);
  assert.deepEqual(await call(player, 1), { success: false, locked: true, error: CALL_LOCKED_MESSAGE });
  await tell('song-played', 'next');
  assert.deepEqual(await player.news(), [['song-played', 'next', { autoMark: false }]]);
  // Accepted within ten seconds of the first call, because the check has deleted that row and
  // nothing is left to repeat.
  assert.deepEqual(await call(player, 1), { success: true });
  // This song comes between the call and its check, so the refusal must not lock the player.
  await tell('song-played', 'another');
  await check(player);
  assert.deepEqual((await player.news()).at(-1), refused(false), 'that song may have given them a real win');

  await call(player, 1);
  await check(player);
  await ask('update-game-settings', { digital_auto_mark: 0, winning_pattern_type: 'full' });
  assert.deepEqual(await call(player, 1), { success: true }, 'another pattern, another chance');
});

test('Clear & Close takes every call and the alert away; a closed window comes back with the next call', async () => {
  const player = await seat();
  await call(player, 1);
  await loadCalls();
  await player.news();
  assert.deepEqual(await ask('clear-bingo-calls'), { success: true });
  assert.deepEqual([waiting(), await player.news()], [[], [['close-bingo-alert']]]);
  await windowOf('bingo-calls')?.close();
  // Windows opened earlier stay in this list, so only the difference counts.
  const before = openedWindows.length;
  await call(player, 1);
  await nextTurn();
  assert.equal(openedWindows.length, before + 1);
});

test('the alert goes with the window of the calls, unless one waits, and that window comes back with the requests', async () => {
  const player = await seat();
  await call(player, 1);
  await loadCalls();
  const { news } = player;
  await news();
  await windowOf('bingo-calls')?.close();
  assert.deepEqual(await news(), [], 'a call waits');
  const again = await player.say('resume-session', { playerId: player.playerId, gameCode: CODE, protocol: 2 });
  assert.equal(again.at(-1)?.[0], 'bingo-called', 'a phone that comes back is told so');
  assert.deepEqual(await ask('open-requests-window'), { success: true });
  assert.ok(windowOf('bingo-calls'));
  await check(player);
  assert.deepEqual(await news(), [], 'the host may still be looking at the result');
  // Ends the check on the room's screen. Until then the overlay holds the alert back, though no
  // call waits any more.
  await tell('send-to-game-window', { channel: 'hide-card-overlay' });
  assert.deepEqual(await news(), [['close-bingo-alert']], 'nothing stays over the cards once the last check has ended');
  await windowOf('bingo-calls')?.close();
  await ask('open-requests-window');
  assert.equal(windowOf('bingo-calls'), undefined);

  // The player was refused above, and without a new song the next call would be in vain.
  await tell('song-played', 'next');
  await call(player, 2);
  await loadCalls();
  await windowOf('bingo-calls')?.close();
  await news();
  // Card 2 is the one called, so its call is withdrawn. Further news may follow, hence the look at
  // the first entry alone.
  await ask('change-player-cards', { playerId: player.playerId, remove: [2] });
  assert.deepEqual((await news())[0], ['close-bingo-alert'], 'the last call goes with its card');
});

test('who was refused calls in vain until something has changed', async () => {
  const [player, other] = [await seat(), await seat({ name: 'Alex' })];
  const inVain = { success: false, error: CALL_LATE_MESSAGE };
  await call(player, 1);
  assert.equal(await isWin(player), false);
  await other.news();
  assert.deepEqual([await call(player, 1), await call(player, 2)], [inVain, inVain]);
  assert.deepEqual(await other.news(), [], 'nobody is alarmed');
  // Kept as functions so that they run one at a time, each after a fresh refusal made by the check
  // at the end of the loop.
  const changes = [
    () => tell('song-played', 'next'),
    () => ask('change-player-cards', { playerId: player.playerId, add: 1 }),
    () => ask('update-game-settings', { winning_pattern_type: 'full' }),
  ];
  for (const change of changes) {
    await change();
    assert.deepEqual(await call(player, 1), { success: true });
    await check(player);
  }
});

test('the console is told how many players wait in windows that the host has closed', async () => {
  const phone = await arrive();
  await phone.say('join-request', { name: 'Alex', cards: 1, code: CODE, protocol: 2 });
  const player = await seat();
  await call(player, 1);
  await call(player, 2);
  await loadCalls();
  await nextTurn();
  const unseen = () => toldTo('index', 'unseen-players-changed').at(-1) ?? 0;
  assert.equal(unseen(), 0);
  // The counts build up as both windows stay closed: first Alex with a join request, then Sam as
  // well. Sam has two calls but is one player, so the total is 2 and not 3.
  for (const [page, waiting] of [
    ['requests', 1],
    ['bingo-calls', 2],
  ] as const) {
    await windowOf(page)?.close();
    await nextTurn();
    assert.deepEqual([unseen(), await ask('get-unseen-players')], [waiting, waiting]);
  }
  // Brings back the calls window too, as a call still waits, so nobody is left unseen.
  await ask('open-requests-window');
  await nextTurn();
  assert.equal(unseen(), 0);
});
