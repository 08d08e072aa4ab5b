/*
 * Tests claiming a round over HTTP, from the offer a player is shown to the rows that are left in
 * the database. Paper players type card numbers, while phone players are counted by what the host
 * dealt. The later tests turn to which night a round belongs to, and to the switch that takes all
 * the claim pages away. Each test begins with a new database, the switch on and a playlist loaded,
 * and the phone game is reset after it.
 */
import assert from 'node:assert/strict';
import { join } from 'node:path';
import { afterEach, beforeEach, mock, test } from 'node:test';
import { askClaims, newPass, switchPasses } from '../../test/support/claims.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { host, loadPlaylist, seat } from '../../test/support/phone-night.ts';
import { openTestWay } from '../../test/support/socket-phones.ts';
import { insertRow, rows, run } from '../database/index.ts';
import { registerGame } from '../game/index.ts';
import { startGameServer } from '../phone-game/game-server.ts';
import { registerPhoneGame } from '../phone-game/index.ts';
import { claimServerFollowsSwitch, claimServerPort } from './index.ts';
import { gameServerRoutes } from './routes.ts';

registerGame();
registerPhoneGame(openTestWay);
for (const level of ['log', 'error'] as const) mock.method(console, level, () => {});

afterEach(() => host.ask('reset-digital-state', null));
beforeEach(() => {
  openTestDatabase();
  switchPasses(true);
  loadPlaylist();
});

/** Its nights are Fridays, and run past midnight. */
const playAtTheBar = () => {
  const hours = { day_of_week: 5, start_time: '20:00', end_time: '02:00' };
  insertRow('venues', { id: 'bar', name: 'The Bar', code: 'V1', ...hours });
  run(`UPDATE game_settings SET current_venue_id = 'bar'`);
};

const view = (code: string, mode = '') => askClaims(`/api/claim/game-context?code=${code}&mode=${mode}`);
/**
 * `cards: 1` just gets past the check of the count; a paper player is counted by the numbers
 * typed.
 */
const claim = (code: string, cardNumbers: string[], more = {}) =>
  askClaims('/api/claim/round', { code, cards: 1, mode: 'paper', cardNumbers, ...more });
const attendance = () => rows('SELECT cards_played, source, voided_at FROM attendance ORDER BY rowid');
/**
 * A released card is shown as a negative number, in the order of claiming, so one list tells both
 * what was held and what still is.
 */
const claimedNumbers = () =>
  rows<{ card: number; released: string | null }>(
    'SELECT card_number AS card, released_at AS released FROM paper_card_claims ORDER BY rowid',
  ).map(({ card, released }) => (released ? -card : card));

test('a paper player is counted with the cards they type, and finds them when they come back', async () => {
  const sam = newPass('sam');
  playAtTheBar();
  run('UPDATE game_settings SET digital_game_max_cards = 3');
  const offered = await view(sam);
  assert.deepEqual(offered, {
    status: 200,
    live: true,
    venueName: 'The Bar',
    playlistName: 'Hits',
    roundLabel: 'Round 1',
    mode: 'paper',
    gameLive: false,
    gameCode: null,
    displayName: 'sam',
    defaultCards: 2,
    maxCards: 3,
    alreadyClaimed: false,
    claimedCards: null,
    issuedCards: null,
    needsCardNumbers: true,
    cardNumbers: [],
  });
  assert.equal(rows('SELECT 1 FROM game_history').length, 0, 'looking makes no game');

  const counted = {
    status: 200,
    success: true,
    displayName: 'sam',
    cards: 2,
    cardNumbers: [7, 3],
    roundLabel: 'Round 1',
    venueName: 'The Bar',
    playlistName: 'Hits',
    alreadyClaimed: false,
  };
  // The empty field is passed over, and the numbers keep the order in which they were typed.
  assert.deepEqual(await claim(sam, ['7', '', '3']), counted);
  const again = await claim(sam, ['3']);
  assert.deepEqual([again.cards, again.cardNumbers, again.alreadyClaimed], [2, [3], true], 'a count only grows');
  // The second claim let go of 7 and 3 and took 3 anew, while the attendance stays at 2 cards.
  assert.deepEqual(claimedNumbers(), [-7, -3, 3]);
  const { alreadyClaimed, claimedCards, cardNumbers } = await view(sam);
  assert.deepEqual([alreadyClaimed, claimedCards, cardNumbers], [true, 2, [3]]);
  assert.deepEqual(attendance(), [{ cards_played: 2, source: 'paper', voided_at: null }]);
  const headcount = 'SELECT players_paper AS paper, players_total AS total FROM game_history';
  assert.deepEqual(rows(headcount), [{ paper: 1, total: 1 }], 'the host reads it in the history');

  // A voided attendance no longer counts as claimed. Claiming again brings the same row back, with
  // its 2 cards and not the 1 typed now.
  run(`UPDATE attendance SET voided_at = 'then'`);
  assert.equal((await claim(sam, ['3'])).alreadyClaimed, false);
  assert.deepEqual(attendance(), [{ cards_played: 2, source: 'paper', voided_at: null }]);
});

test('of all who type one card number at the same moment, one holds it', async () => {
  const players = Array.from({ length: 40 }, (_, index) => newPass(`player${index}`));
  // Everybody types 5, and beside it 9 or 10 by turns. A loser's other card may well be free, but
  // must not be kept for them.
  const answers = await Promise.all(players.map((code, index) => claim(code, [String(index % 2 ? 9 : 10), '5'])));
  const refusals = answers.filter(({ status }) => status === 409);
  assert.equal(refusals.length, 39);
  for (const { reason, message } of refusals) {
    assert.equal(reason, 'taken');
    assert.match(message, /^Card \d+ has already been claimed\. Check your number, or ask the host\.$/);
  }
  // Just the winner's two cards are written, so none of the 39 refused claims left half of itself
  // behind.
  assert.equal(claimedNumbers().length, 2);
  assert.equal(attendance().length, 1);
});

test('who cannot claim reads why, and nothing is written', async () => {
  const sam = newPass('sam');
  // The requests start as the list is built and are all answered before the playlist is taken away
  // below. The case without a mode or numbers is treated as paper, because no phone game is on.
  const cases: [answer: Promise<{ status: number; reason: string }>, reason: string][] = [
    [claim('7K3M9P', ['3']), 'not-identified'],
    [claim(sam, ['3'], { cards: 0 }), 'bad-card-count'],
    [claim(sam, []), 'none-entered'],
    [askClaims('/api/claim/round', { code: sam, cards: 1 }) as never, 'none-entered'],
    [claim(sam, ['3', '11']), 'no-such-card'],
    [claim(sam, ['1', '2', '3']), 'too-many'],
    [claim(sam, ['3', { toString: 1 } as never, 'x']), 'not-a-number'],
  ];
  for (const [answer, reason] of cases) {
    const refused = await answer;
    assert.deepEqual([refused.status, refused.reason], [409, reason]);
  }
  run('UPDATE game_settings SET current_playlist_id = NULL');
  assert.equal((await claim(sam, ['3'])).reason, 'no-game');
  assert.equal((await view(sam)).live, false);
  for (const table of ['attendance', 'paper_card_claims', 'game_history']) {
    assert.equal(rows(`SELECT 1 FROM ${table}`).length, 0, table);
  }
});

test('a phone player is counted with what the host dealt, and those cards are nobody else’s', async () => {
  await host.ask('start-digital-game', 'hits');
  const [sam, kim] = [newPass('sam'), newPass('kim')];
  await seat({ cards: 2, passCode: sam });
  await seat({ cards: 1, name: 'a guest' });

  const offered = await view(sam);
  // Already claimed, because taking a seat with a Pass has counted the player.
  assert.deepEqual([offered.mode, offered.issuedCards, offered.alreadyClaimed], ['digital', 2, true]);
  assert.equal((await view(sam, 'paper')).needsCardNumbers, true);
  // Removes what the seat wrote, so that the row found below can come just from the claim.
  run('DELETE FROM attendance');
  // The phone says 9 cards, but 2 were dealt and 2 are counted.
  const claimed = await askClaims('/api/claim/round', { code: sam, cards: 9, mode: 'digital' });
  assert.deepEqual([claimed.cards, claimed.cardNumbers], [2, []]);
  assert.deepEqual(attendance(), [{ cards_played: 2, source: 'digital', voided_at: null }]);

  // Kim has no seat in the phone game, so paper is offered, and asking for digital is refused for
  // want of dealt cards.
  assert.equal((await view(kim)).mode, 'paper');
  assert.equal(
    (await askClaims('/api/claim/round', { code: kim, cards: 1, mode: 'digital' })).reason,
    'no-cards-issued',
  );
  assert.equal((await claim(kim, ['2'])).reason, 'taken', 'by another player’s phone');
  assert.equal((await claim(kim, ['3'])).reason, 'taken', 'by a guest’s phone');
  assert.equal((await claim(kim, ['4'])).status, 200);
  // Card 2 was refused to Kim, but it is on Sam's own phone, so Sam may type it as a paper card.
  assert.equal((await claim(sam, ['2'])).status, 200, 'their own');

  // The list cannot be read any more, but a seat stands for at least one card.
  run(`UPDATE players SET issuedCards = 'damaged'`);
  assert.equal((await view(sam)).issuedCards, 1);
});

test('the round is that of the night at this venue', async () => {
  const sam = newPass('sam');
  const game = (venue_id: string | null, hoursAgo: number) =>
    insertRow('game_history', {
      id: `${venue_id} ${hoursAgo}`,
      playlistId: 'hits',
      datetime: new Date(Date.now() - hoursAgo * 3_600_000).toISOString(),
      venue_id,
    });
  // Half past midnight on a Saturday, which still belongs to the bar's Friday night.
  mock.timers.enable({ apis: ['Date'], now: new Date('2026-03-07T00:30') });
  // The first three began on Friday evening, at 23:30, 22:30 and 21:30. Those of 25 and 26 hours
  // ago belong to Thursday, and the one without a venue is not the bar's, so the next round is the
  // fourth.
  for (const hoursAgo of [1, 2, 3, 25, 26]) game('bar', hoursAgo);
  game(null, 2);
  playAtTheBar();
  // Asked before, during and after the claim: the game that the claim makes has to get the same
  // number that was offered.
  const labels = [(await view(sam)).roundLabel, (await claim(sam, ['1'])).roundLabel, (await view(sam)).roundLabel];
  mock.timers.reset();
  assert.deepEqual(labels, ['Round 4', 'Round 4', 'Round 4']);
});

test('with the switch off nothing is served, written or listening; on again, all is there', async () => {
  const sam = newPass('sam');
  await claim(sam, ['1']);
  // Read while the server is up, so that the same address can be tried after it has closed.
  const port = await claimServerPort();
  const ask = (path: string, options?: RequestInit) => fetch(`http://127.0.0.1:${port}${path}`, options);
  const records = () => rows('SELECT * FROM sync_outbox').length + rows('SELECT * FROM paper_card_claims').length;
  const before = records();

  // Changed in the database alone. The server is still listening, so each route has to notice the
  // switch for itself.
  run('UPDATE general_settings SET player_identity_enabled = 0');
  const body = { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify({ code: sam }) };
  for (const path of ['/api/claim/context', '/api/claim/game-context', `/api/pass/${sam}`]) {
    assert.deepEqual([(await ask(path)).status, await (await ask(path)).json()], [404, { message: 'Not available' }]);
  }
  for (const path of ['/api/claim', '/api/claim/round', '/api/claim/link']) {
    assert.deepEqual(await (await ask(path, body)).json(), { message: 'Not available' }, path);
  }
  for (const path of ['/claim', '/claim.html', '/claim/round', '/pass', '/badge-icons.js']) {
    const answer = await ask(path);
    assert.deepEqual([answer.status, await answer.text()], [404, 'Not available'], path);
  }
  // This script does not depend on the switch, and its answer shows that the server is still up.
  assert.equal((await ask('/transport.js')).status, 200);
  await claimServerFollowsSwitch();
  await assert.rejects(ask('/transport.js'), 'nobody listens');
  assert.equal(records(), before);

  switchPasses(true);
  await claimServerFollowsSwitch();
  // Sam's card from before is still claimed, so switching off deleted nothing.
  assert.deepEqual((await view(sam)).cardNumbers, [1]);
});

test('a phone game on a tunnel brings the same pages along, and asks each player how they play', async (context) => {
  // The pages are read from the build output, so the client has to be built before this test can
  // pass.
  const pages = join(import.meta.dirname, '../../dist/public');
  const server = await startGameServer({ code: 'AB12', port: 0, pages, logo: null, routes: gameServerRoutes() });
  context.after(server.close);
  // Gives where a path redirects to, else the title of its page, else the status. Redirects are
  // not followed, because the `location` header would be lost.
  const ask = async (path: string) => {
    const answer = await fetch(`http://localhost:${server.port}${path}`, { redirect: 'manual' });
    return answer.headers.get('location') ?? /<title>(.+)<\/title>/.exec(await answer.text())?.[1] ?? answer.status;
  };
  const paths = ['/join', '/claim', '/claim/round.html', '/pass', '/api/claim/context'];
  const asked = () => Promise.all(paths.map(ask));
  assert.deepEqual(await asked(), ['Music Bingo', 'Your Player Pass', 'Claim this round', 'Your Player Pass', 200]);
  switchPasses(false);
  // With the switch off `/join` has nothing to ask and leads straight to the phone game, while the
  // claim paths are gone.
  assert.deepEqual(await asked(), ['/digital', 404, 404, 404, 404]);
});
