import assert from 'node:assert/strict';
import { test } from 'node:test';
import { phoneCard, rowOf } from '../support/phone-deck.ts';
import { hostGame, openRelay, squareOf, takePhone } from '../support/phones.ts';

const relay = await openRelay();

test('a player joins, sees songs marked and calls the card that won', async () => {
  const cards = [phoneCard(7), phoneCard(12)];
  const host = await hostGame(relay, { deck: cards, accepts: false });
  const phone = await takePhone();
  const page = await phone.newPage();
  await page.goto(host.url);
  await page.fill('#name', ' Ann ');
  await page.click('#join');
  await page.getByText('Waiting for host approval').waitFor();
  const [seat] = host.seats.values();
  assert.ok(seat);
  assert.equal(seat.name, 'Ann');
  host.approve(seat);

  const [, winner] = cards;
  assert.ok(winner);
  host.play(...rowOf(winner, 2));
  const call = page.getByRole('button', { name: 'CALL BINGO – Card 12' });
  await call.click();
  await page.getByText('Bingo Alert!').waitFor();
  await page.locator('.winning').nth(3).waitFor();
  assert.equal(await squareOf(page, '12-20').getAttribute('aria-pressed'), 'true');
  assert.deepEqual(host.heardOf('call-bingo'), [{ playerId: seat.playerId, cardNumber: 12, protocol: 2 }]);
  assert.deepEqual(phone.errors, []);
});
