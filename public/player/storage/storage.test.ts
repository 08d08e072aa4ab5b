import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { getDeviceId } from '../../shared/storage/device.ts';
import { keyOfGame, lastGame, setLastGame } from '../../shared/storage/games.ts';
import { storage } from '../../shared/storage/store.ts';
import { forgetGamesBut, moveOldEntry } from './earlier-games.ts';

const HOUR = 3_600_000;

/** A phone's store that can be made to refuse. */
class PhoneStore {
  /**
   * A Map keeps insertion order, which the comparisons of whole key lists below rely on.
   */
  entries = new Map<string, string>();
  refuses = false;
  /**
   * Reads, writes and even `length` go through here, so one flag makes them all throw.
   */
  #open() {
    if (this.refuses) throw new Error('SecurityError');
    return this.entries;
  }
  get length() {
    return this.#open().size;
  }
  key = (index: number) => [...this.#open().keys()][index] ?? null;
  getItem = (key: string) => this.#open().get(key) ?? null;
  setItem = (key: string, value: string) => this.#open().set(key, String(value));
  removeItem = (key: string) => this.#open().delete(key);
}

let phone: PhoneStore;
beforeEach(() => {
  phone = new PhoneStore();
  // Without `configurable`, defining the property again for the second test would throw.
  Object.defineProperty(globalThis, 'localStorage', { configurable: true, value: phone });
});

test('where the phone refuses its store, what was written last counts', () => {
  const key = keyOfGame('FULL');
  assert.equal(storage.set(key, 'older'), true);
  phone.refuses = true;
  // The store still holds 'older' at this point, yet the read below has to give 'newer'.
  assert.equal(storage.set(key, 'newer'), false);
  phone.refuses = false;
  assert.equal(storage.get(key), 'newer');
  phone.refuses = true;
  storage.remove(key);
  phone.refuses = false;
  assert.equal(storage.get(key), null, 'a finished game does not come back from the store');

  phone.refuses = true;
  const id = getDeviceId();
  assert.equal(getDeviceId(), id);
  // Neither call has an assertion: an exception that escaped them would fail the test.
  moveOldEntry();
  forgetGamesBut();
});

test('a game saved without its code is moved under it, but never over another', () => {
  const seat = JSON.stringify({ gameCode: 'abcde', playerId: 'p1' });
  phone.setItem('bingoGameState', seat);
  moveOldEntry();
  assert.deepEqual(
    [...phone.entries],
    [
      ['bingoGameState:ABCDE', seat],
      ['bingoLastGame', 'ABCDE'],
    ],
  );

  // The key with the code is taken, so p2 is dropped and p1 stays, but the old entry goes all the
  // same.
  phone.setItem('bingoGameState', JSON.stringify({ gameCode: 'ABCDE', playerId: 'p2' }));
  moveOldEntry();
  assert.equal(phone.getItem('bingoGameState:ABCDE'), seat);
  assert.equal(phone.getItem('bingoGameState'), null);

  // In turn: no player, no code, a code with a hyphen, and text that does not parse. Each returns
  // before the removal.
  for (const left of ['{"gameCode":"ABCDE"}', '{"playerId":"p1"}', '{"gameCode":"A-B","playerId":"p1"}', '{']) {
    phone.setItem('bingoGameState', left);
    moveOldEntry();
    assert.equal(phone.getItem('bingoGameState'), left);
  }
});

test('saved games of earlier nights go, fresh seats and the last game stay', () => {
  const seatedHoursAgo = (hours: number) => JSON.stringify({ seatAt: Date.now() - hours * HOUR });
  phone.setItem('bingoLastGame', 'last');
  // OWN and LAST are as stale as each other at 20 hours and stay only because they are named in
  // the call.
  phone.setItem('bingoGameState:OWN', seatedHoursAgo(20));
  phone.setItem('bingoGameState:LAST', seatedHoursAgo(20));
  phone.setItem('bingoGameState:FRESH', seatedHoursAgo(2));
  phone.setItem('bingoGameState:OLD', seatedHoursAgo(13));
  // A seat taken an hour in the future does not count as fresh.
  phone.setItem('bingoGameState:AHEAD', seatedHoursAgo(-1));
  phone.setItem('bingoGameState:UNSEATED', '{}');
  phone.setItem('bingoGameState:BROKEN', '{');
  forgetGamesBut('OWN', lastGame(), null);
  assert.deepEqual(
    [...phone.entries.keys()],
    ['bingoLastGame', 'bingoGameState:OWN', 'bingoGameState:LAST', 'bingoGameState:FRESH'],
  );
  for (const broken of ['A'.repeat(17), 'AB-CD', '']) {
    setLastGame(broken);
    assert.equal(lastGame(), null);
  }
});
