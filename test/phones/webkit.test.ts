/*
 * Takes a WebKit phone through two journeys: a game played over the relay, and a Pass made and
 * used on the claim pages. Each step acts on the page and then reads what it shows or what the
 * host heard. Both tests are skipped when `noWebKit` is set, and both end by checking that the
 * page does not scroll sideways.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { openPassHost } from '../support/pass-host.ts';
import { phoneCard, rowOf } from '../support/phone-deck.ts';
import { hostGame, openRelay } from '../support/phones.ts';
import { until } from '../support/until.ts';
import { noWebKit, openWebKit } from '../support/webkit.ts';

test('on an iPhone a player joins, marks and calls', { skip: noWebKit }, async () => {
  const relay = await openRelay();
  const card = phoneCard(5, { size: 5, free: true });
  // With automatic marking off, the mark read below can only come from the tap.
  const host = await hostGame(relay, { deck: [card, phoneCard(6)], settings: { autoMarkEnabled: false } });
  const phone = await openWebKit();
  after(() => phone.close());
  await phone.open(host.url);
  // The driver clicks where a square was, even if the cards move aside to show that there are more.
  await phone.run(`localStorage.setItem('bingoSwipeHintShown', '1')`);
  await phone.type('#name', 'Ann');
  await phone.click('#join');
  host.play(...rowOf(card, 2));
  await phone.click('[data-song-id="5-20"]');
  assert.equal(await phone.read('[data-marked="1"]'), 'Song 5-20');
  // The selector matches only once the button is enabled, which the mark has to bring about first.
  await phone.click('#call-bingo:enabled');
  assert.match(String(await phone.read('.tb-centred')), /Bingo Alert!/);
  await until(() => host.heardOf('call-bingo')[0], 'the call');

  // Now the songs mark themselves: all five of row 0, but only four of row 1, whose first is left
  // out by `slice(1)`.
  host.change({ autoMarkEnabled: true });
  host.play(...rowOf(card, 0), ...rowOf(card, 1).slice(1));
  await phone.read('.winning');
  const layout = `return [document.documentElement.scrollWidth <= innerWidth,
    document.querySelector('.square').clientWidth === document.querySelector('.square').clientHeight]`;
  assert.deepEqual(await phone.run(layout), [true, true]);
});

test('on an iPhone a newcomer gets a Pass and claims paper cards', { skip: noWebKit }, async () => {
  const host = await openPassHost();
  const phone = await openWebKit();
  after(() => phone.close());
  await phone.open(`${host.url}/claim`);
  await phone.type('#name', 'Ann');
  await phone.type('#email', 'ann@example.com');
  await phone.click('#submit');
  await phone.click('#round');
  await phone.type('#boxes input', '47');
  await phone.click('#submit');
  assert.equal(await phone.read('#sentence'), 'You have entered card 47. Is this correct?');
  // Set before the press on `#yes`, which sends the claim that this answers.
  host.answers.claimRound = { success: true, cards: 1, cardNumbers: [47], venueName: 'The Anchor' };
  await phone.click('#yes');
  assert.equal(await phone.read('#counted'), 'Counted with card 47.');
  assert.equal(await phone.run('return document.documentElement.scrollWidth <= innerWidth'), true);
});
