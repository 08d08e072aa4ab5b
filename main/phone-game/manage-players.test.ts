/*
 * Plays the host and some phones against a test database and checks each change to a hand from
 * several sides: the answer to the host, the news on the phones and what the tables hold. Cards
 * are dealt from the lowest number up, so the expected numbers follow from the order in which
 * seats are taken. Within a test every step builds on the hands that the steps before it left.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { toldTo } from '../../test/support/desktop.ts';
import { host, playEveryTest, seat } from '../../test/support/phone-night.ts';
import { sentWith } from '../../test/support/socket-phones.ts';
import { row, rows, run } from '../database/index.ts';
import { currentDigitalGame } from '../game/index.ts';

playEveryTest();
const { ask } = host;

const free = () =>
  rows<{ number: number }>('SELECT cardNumber AS number FROM cards WHERE issued = 0 ORDER BY cardNumber').map(
    ({ number }) => number,
  );

test('the host takes a card back and deals another one: the phone, the deck and the calls follow', async () => {
  const player = await seat({ cards: 2 });
  const { playerId } = player;
  // The call is on the card that is about to be taken back, so the change has to drop it.
  await player.ask('call-bingo', { playerId, cardNumber: 1, protocol: 2 });
  await player.news();
  const changed = await ask('change-player-cards', { playerId, remove: [1], add: 2 });
  // Of 1 and 2 the player keeps 2 and gets 3 and 4. Card 1 is not dealt straight back, as it was
  // still issued when the free cards were listed.
  assert.deepEqual(changed, { success: true, cards: [2, 3, 4], added: [3, 4], released: [1] });
  const [{ cards }] = sentWith(await player.news(), 'cards');
  assert.deepEqual(
    cards.map(({ number }) => number),
    [2, 3, 4],
  );
  // Ten cards less the hand of 2, 3 and 4 leaves these seven, with card 1 among them again.
  assert.deepEqual([free(), rows('SELECT 1 FROM bingo_calls').length], [[1, 5, 6, 7, 8, 9, 10], 0]);
  assert.deepEqual(toldTo('requests', 'player-updated').at(-1), { playerId });
  assert.deepEqual(await ask('get-digital-players'), [
    { playerId, name: 'Sam', cards: [2, 3, 4], hasPass: false, hasBingoCall: false, hasWin: false },
  ]);

  assert.equal(
    (await ask('change-player-cards', { playerId, remove: [9] })).error,
    "Card 9 is not one of this player's cards.",
  );
  // Card 1 is the lowest free one, so the next card added is this one, and its unreadable grid
  // makes the change fail.
  run(`UPDATE cards SET grid = '[damaged' WHERE cardNumber = 1`);
  const failed = await ask('change-player-cards', { playerId, add: 1 });
  assert.equal(failed.error, 'The change could not be saved, so nothing was changed.');
  assert.deepEqual(free()[0], 1);
});

test('a removed player is gone from every phone, and a card that won stays out of the game', async () => {
  const [player, other] = [await seat({ cards: 2 }), await seat({ cards: 1 })];
  const { playerId } = player;
  // A second phone takes the same seat, so the removal has to reach both.
  await other.say('resume-session', { playerId, gameCode: 'AB12', protocol: 2 });
  currentDigitalGame?.wonCards.add(2);
  assert.deepEqual(
    (await ask('get-digital-players')).map(({ hasWin }) => hasWin),
    [true, false],
  );
  assert.deepEqual(await ask('remove-digital-player', { playerId }), { success: true });
  for (const phone of [player, other]) assert.deepEqual(await phone.news(), [['removed-by-host', { playerId }]]);
  // Card 2 has won and card 3 is in the other player's hand, so only card 1 comes back.
  assert.deepEqual(free(), [1, 4, 5, 6, 7, 8, 9, 10]);
  const gone = { success: false, error: 'That player is no longer in the game.' };
  assert.deepEqual(await ask('remove-digital-player', { playerId }), gone);
  assert.deepEqual(await ask('change-player-cards', { playerId, add: 1 }), gone);

  // Even with every card marked as free, 2 is passed over because it won and 3 because the other
  // player holds it.
  run('UPDATE cards SET issued = 0');
  await seat({ cards: 2 });
  const dealt = row<{ cards: string }>('SELECT issuedCards AS cards FROM players ORDER BY rowid DESC LIMIT 1');
  assert.equal(dealt?.cards, '[1,4]', 'not even once the deck was made anew');
});

test('the attendance of a Pass follows its hand', async () => {
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
  run(
    `INSERT INTO player_passes (id, code, display_name, created_at, updated_at) VALUES ('pass', 'ABCDEF', 'Sam', '', '')`,
  );
  const { playerId } = await seat({ cards: 2, passCode: 'abcdef' });
  const attendance = () => {
    const found = row<{ cards_played: number; voided_at: string | null }>('SELECT * FROM attendance');
    return found && [found.cards_played, !!found.voided_at];
  };
  assert.deepEqual(attendance(), [2, false]);
  await ask('change-player-cards', { playerId, remove: [1] });
  assert.deepEqual(attendance(), [1, false]);
  await ask('remove-digital-player', { playerId });
  // Removal voids the attendance but leaves its count at 1. Joining again with the same Pass
  // brings it back with the new count.
  assert.deepEqual(attendance(), [1, true]);
  await seat({ cards: 2, passCode: 'ABCDEF' });
  assert.deepEqual(attendance(), [2, false]);
  assert.equal(rows('SELECT 1 FROM sync_outbox').length, 1);
});
