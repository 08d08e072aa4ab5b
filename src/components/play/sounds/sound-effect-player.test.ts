/*
 * Runs SoundEffectPlayer under Node with a fake Audio and a fake file lookup. Each lookup stays
 * pending until the test resolves it, so addresses can arrive in any order, and the playing set
 * shows which sounds are audible at that moment.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { SoundEffectPlayer } from './sound-effect-player.ts';

const playing = new Set<string>();
const addresses = new Map<string, PromiseWithResolvers<string>>();

class FakeAudio extends EventTarget {
  readonly url: string;
  constructor(url: string) {
    super();
    this.url = url;
    this.addEventListener('ended', () => playing.delete(url));
  }
  async play() {
    playing.add(this.url);
  }
  pause() {
    playing.delete(this.url);
  }
}

const getFileURL = (path: string) => {
  const address = Promise.withResolvers<string>();
  addresses.set(path, address);
  return address.promise;
};
// Setting the globals after the import works because the player reads Audio and coreAPI only when
// play is called.
Object.assign(globalThis, { Audio: FakeAudio, coreAPI: { system: { getFileURL } } });

const sound = (id: string) => ({ id, title: id, filename: id });
const resolve = async (id: string) => {
  addresses.get(id)?.resolve(id);
  // The player goes on in promise callbacks after its await; waiting for setImmediate lets these
  // run before the assertions.
  await new Promise(setImmediate);
};
let player = new SoundEffectPlayer();

beforeEach(() => {
  player = new SoundEffectPlayer();
  playing.clear();
});

test('the last sound that was asked for is the one that plays, however slow the first one is', async () => {
  player.play(sound('drum roll'), 'remote');
  player.play(sound('horn'), 'remote');
  await resolve('horn');
  await resolve('drum roll');
  assert.deepEqual([[...playing], player.playingId], [['horn'], 'horn']);

  // Asking again replaces the pending address under the same path, so this resolves the new
  // request.
  player.play(sound('drum roll'), 'remote');
  player.stop();
  await resolve('drum roll');
  assert.deepEqual([[...playing], player.playingId], [[], null]);
});

test('a bar that goes stops its own sound only', async () => {
  const [bar, other] = [{}, {}];
  player.play(sound('horn'), bar);
  await resolve('horn');
  player.stopIfOwner(other);
  assert.equal(player.playingId, 'horn');
  player.stopIfOwner(bar);
  assert.deepEqual([[...playing], player.playingId], [[], null]);
});
