/*
 * Checks that taking part in a game, in whichever of the listed ways, puts the right badges on a
 * player's Pass. A table pairs each happening with the names it should earn, and one loop turns
 * each row into a test of its own. Such a test lets the thing happen, gives other work a turn,
 * then reads the Pass as a phone would and compares. The badges and the Pass are made anew before
 * each test.
 */
import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { askClaims, newPass, switchPasses } from '../../test/support/claims.ts';
import { arrive, host, newestPlayer, playEveryTest, seat, songsOfRow } from '../../test/support/phone-night.ts';
import { CODE } from '../../test/support/socket-phones.ts';
import { registerCompetitions } from '../competitions/index.ts';
import { row, rows } from '../database/index.ts';
import { ensureCurrentGame } from '../game/index.ts';
import { passWithCode } from '../participation/index.ts';
import { registerPlayers } from '../players/index.ts';

const { ask, tell } = host;
registerPlayers();
registerCompetitions();
playEveryTest();
for (const level of ['log', 'error'] as const) mock.method(console, level, () => {});

/**
 * Both are filled in before each test, so the rows of the table have to read them inside their
 * functions: while the table is built they are still undefined.
 */
let passCode: string;
let passId: string;
const game = () => ensureCurrentGame() as string;

beforeEach(async () => {
  switchPasses(true);
  passCode = newPass('sam');
  passId = passWithCode(passCode)?.id ?? '';
  for (const [name, metric, threshold] of [
    ['Here', 'games_played', 1],
    ['Three cards', 'cards_played', 3],
    ['Winner', 'wins', 1],
  ] as const) {
    assert.ok((await ask('add-badge', { name, metric, threshold })).success);
  }
  // A rank badge has no threshold. It is expected under standings in each test and not among the
  // badges earned.
  assert.ok(
    (await ask('add-badge', { name: 'Best', metric: 'games_played', rule_type: 'rank', rank_limit: 1 })).success,
  );
});

/**
 * The host's check needs the id of the call that the phone made, so it is read from the table in
 * between.
 */
const winOnPhone = async (player: Awaited<ReturnType<typeof seat>>) => {
  for (const song of songsOfRow(1, 0)) await tell('song-played', song);
  await player.ask('call-bingo', { playerId: player.playerId, cardNumber: 1, protocol: 2 });
  const call = row<{ id: string }>('SELECT id FROM bingo_calls');
  await ask('check-bingo', { callId: call?.id ?? '', playerId: player.playerId, cardNumber: 1 });
};
const paperWin = { cardNumber: 5, patternType: 'horizontal' } as const;

/**
 * The names earned stand in alphabetical order, because the test sorts what it reads before it
 * compares.
 */
const facts: [what: string, happens: () => Promise<unknown>, earned: string[]][] = [
  ['the host lets them in on their phone', () => seat({ passCode }), ['Here']],
  [
    'they sign in after they have joined as a guest',
    async () => {
      const { playerId } = await seat();
      const phone = await arrive();
      await phone.say('resume-session', { gameCode: CODE, playerId, passCode, protocol: 2 });
    },
    ['Here'],
  ],
  [
    'the host deals them another card',
    async () => {
      // A seat alone earns just Here, as the first row shows, so it is the one card added that
      // reaches the threshold of 3.
      await seat({ passCode });
      await ask('change-player-cards', { playerId: newestPlayer(), add: 1 });
    },
    ['Here', 'Three cards'],
  ],
  ['they win on their phone', async () => winOnPhone(await seat({ passCode })), ['Here', 'Winner']],
  [
    'they claim printed cards',
    () => askClaims('/api/claim/round', { code: passCode, mode: 'paper', cards: 1, cardNumbers: ['5'] }),
    ['Here'],
  ],
  ['a printed card of theirs wins', () => ask('record-manual-win', { ...paperWin, passId }), ['Here', 'Winner']],
  [
    'the host gives them the credit for a win',
    async () => {
      // Recorded without a Pass, the win is nobody's until attribute-win names one.
      await ask('record-manual-win', paperWin);
      const [win] = rows<{ id: string }>('SELECT id FROM wins');
      await ask('attribute-win', { winId: win?.id ?? '', passId });
    },
    ['Here', 'Winner'],
  ],
  [
    'the host ticks them among who played',
    () => ask('set-game-attendance', { gameHistoryId: game(), entries: [{ passId, cardsPlayed: 3 }] }),
    ['Here', 'Three cards'],
  ],
];
for (const [what, happens, earned] of facts) {
  test(`a player finds what they have earned on their Pass once ${what}`, async () => {
    await happens();
    await nextTurn();
    const { badges, standings } = await askClaims(`/api/pass/${passCode}`);
    const names = (list: { name: string }[]) => list.map(({ name }) => name).sort();
    assert.deepEqual([names(badges), names(standings)], [earned, ['Best']]);
    // One row per badge earned is expected in the outbox, so an award written twice would fail
    // here, as would one marked silent.
    const awards = rows<{ payload: string }>(`SELECT payload FROM sync_outbox WHERE entity = 'player_badges'`);
    assert.deepEqual(
      awards.map(({ payload }) => JSON.parse(payload).silent),
      earned.map(() => undefined),
      'it is news',
    );
  });
}
