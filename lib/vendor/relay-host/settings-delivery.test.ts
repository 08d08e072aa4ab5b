/*
 * Plays the relay's part against a host and checks which pictures travel with its settings, which
 * are only named by a keep flag, and which are left out. Each test opens a game through openWith,
 * changes the settings with setMeta, and then answers the waiting messages in turn, with said
 * reducing each to three entries in the order logo, background, card background. What the relay
 * answers, refuses or leaves unanswered before a drop decides what the next message has to carry.
 */
import assert from 'node:assert/strict';
import { afterEach, beforeEach, mock, test } from 'node:test';
import { pass, scriptedRelay } from '../../../test/support/scripted-relay.ts';
import type { GameMeta, SentMeta } from './messages.ts';
import type { Picture } from './pictures.ts';

// The clock has to be mocked before a host exists, since its heartbeat, open deadline and times
// all come from these APIs.
beforeEach(() => mock.timers.enable({ apis: ['setTimeout', 'setInterval', 'Date'], now: 1_000_000 }));
afterEach(() => mock.timers.reset());

const KiB = 1024;
/**
 * Each call makes a new array, so two pictures of one letter and size are equal by their bytes,
 * not as objects.
 */
const picture = (letter: string, size = 1): Picture => ({
  contentType: 'image/webp',
  data: new Uint8Array(Buffer.alloc(size, letter)),
});
const [a, b, c] = [picture('a'), picture('b'), picture('c')];

/** What a message says of each slot: a picture's first letter, "keep", or nothing. */
const said = (meta: SentMeta) => {
  // An empty slot passes through as null or undefined, so that the ?? below can fall back to the
  // keep flag.
  const letter = (held: Picture | null | undefined) => held && String.fromCharCode(held.data[0] ?? 0);
  return [
    letter(meta.logo) ?? (meta.keepLogo && 'keep'),
    letter(meta.background) ?? (meta.keepBackground && 'keep'),
    letter(meta.cardBackground) ?? (meta.keepCardBackground && 'keep'),
  ];
};

/**
 * The promise from open settles only once the relay has answered, so it is kept aside and awaited
 * last. Fields in the answer argument, such as refused, are added to a successful opening.
 */
const openWith = async (meta: GameMeta, answer: object = {}) => {
  const relay = scriptedRelay();
  const opened = relay.host.open(meta);
  await relay.connects();
  const open = (await relay.answers('open', { code: 'AB12', receipt: 'proof', ...answer })) as { meta: SentMeta };
  await opened;
  return {
    ...relay,
    open: said(open.meta),
    /** Answers the settings that are on their way, and tells what they said. */
    take: async (taken: object = { ok: true }) => {
      const { meta } = (await relay.answers('meta', taken)) as { meta: SentMeta };
      return said(meta);
    },
    // The host still has its code when it connects again, so it reclaims the game instead of
    // opening one. The result is what the reclaim said; settings sent after it are left for take.
    comesBack: async (reclaimed: object = {}) => {
      await relay.drops();
      await relay.connects();
      const { meta } = (await relay.answers('reclaim', { ok: true, sids: [], ...reclaimed })) as { meta: SentMeta };
      return said(meta);
    },
  };
};

test('a game opens with its logo, the other pictures follow, and each travels once', async () => {
  const relay = await openWith({
    logo: a,
    background: b,
    cardBackground: { contentType: 'image/webp', data: new Uint8Array() },
  });
  // The card background has a content type but no bytes, which counts as no picture.
  assert.deepEqual(relay.open, ['a', undefined, undefined]);
  assert.deepEqual(
    relay.heard().map(({ name }) => name),
    ['logoComing', 'meta'],
  );
  // These are new objects with the same bytes, and the message carrying b is still unanswered.
  // Both pictures go as flags all the same, so no logoComing comes before this message.
  relay.host.setMeta({ logo: picture('a'), background: picture('b'), passesEnabled: true });
  assert.deepEqual(relay.names(), ['meta'], 'nothing holds up the heartbeat');
  relay.host.setMeta({ logo: a, background: c });
  assert.deepEqual(await relay.take(), ['keep', 'c', undefined]);
  relay.host.setMeta({ logo: a });
  assert.deepEqual(await relay.take(), ['keep', undefined, undefined]);
  relay.host.setMeta({ logo: a, background: c });
  assert.deepEqual(await relay.take(), ['keep', 'c', undefined], 'the relay was told to hold none');
  relay.host.close();
});

test('no message is larger than the relay takes', async () => {
  const relay = await openWith({});
  // The limit is 1536 KiB: the logo leaves 512, the background fills that exactly, and the third
  // picture finds 0 left and waits for the next message.
  relay.host.setMeta({
    logo: picture('a', 1024 * KiB),
    background: picture('b', 512 * KiB),
    cardBackground: picture('c', 512 * KiB),
  });
  assert.deepEqual(await relay.take(), ['a', 'b', undefined]);
  assert.deepEqual(await relay.take(), ['keep', 'keep', 'c']);
  // The first picture of a message goes whatever its size, or one above the limit would never
  // leave. Here 1536 - 1600 leaves less than nothing, so even the single byte of the background
  // has to wait.
  relay.host.setMeta({ logo: picture('d', 1600 * KiB), background: a });
  assert.deepEqual(await relay.take(), ['d', undefined, undefined]);
  assert.deepEqual(await relay.take(), ['keep', 'a', undefined]);
  relay.host.close();
});

test('a picture is judged by what is on its way, and by what the relay says it has', async () => {
  const relay = await openWith({ logo: a });
  relay.host.setMeta({ logo: b });
  // The relay opened with this logo, but b is on its way to replace it, so a keep flag would now
  // keep the wrong picture.
  relay.host.setMeta({ logo: a });
  assert.deepEqual(await relay.take(), ['b', undefined, undefined]);
  assert.deepEqual(await relay.take(), ['a', undefined, undefined]);
  relay.host.setMeta({ logo: a, background: b });
  await relay.take();
  relay.host.setMeta({ logo: a, background: b, passesEnabled: true });
  // The flag was sent in good faith, but the answer says the background is lost, so the next
  // message carries it in full.
  assert.deepEqual(await relay.take({ ok: true, needBackground: true }), ['keep', 'keep', undefined]);
  assert.deepEqual(await relay.take(), ['keep', 'b', undefined]);
  relay.host.close();
});

test('a refused picture is told once, and not offered again until there is another', async () => {
  const relay = await openWith({ logo: a, background: b }, { refused: ['logo', 'background'] });
  // The opening carried only the logo, so the refusal of the background counts for nothing and
  // that picture is still offered. The refusal is told before online because the answer is taken
  // in before the host attaches.
  assert.deepEqual(relay.status, [['picture-refused', { slot: 'logo' }], ['online']]);
  assert.deepEqual(await relay.take({ ok: true, refused: ['background'] }), [undefined, 'b', undefined]);
  relay.host.setMeta({ logo: a, background: b });
  // A refused picture gets neither its data nor a keep flag, as the relay has nothing to keep.
  assert.deepEqual(await relay.take(), [undefined, undefined, undefined]);
  relay.host.setMeta({ logo: a, background: c });
  assert.deepEqual(await relay.take(), [undefined, 'c', undefined]);
  assert.equal(relay.status.length, 3);
  relay.host.close();
});

test('after a drop only what may be missing travels again', async () => {
  const relay = await openWith({ logo: a });
  relay.host.setMeta({ logo: a, background: b });
  // A reclaim names every picture of the settings as kept, even b, whose message was never
  // answered.
  assert.deepEqual(await relay.comesBack(), ['keep', 'keep', undefined]);
  assert.deepEqual(await relay.take(), ['keep', 'b', undefined], 'it may have arrived or not');
  assert.deepEqual(await relay.comesBack(), ['keep', 'keep', undefined]);
  assert.deepEqual(relay.names(), []);
  await relay.comesBack({ needLogo: true });
  assert.deepEqual(await relay.take(), ['a', 'keep', undefined]);
  relay.host.close();
});

test('a change that the relay did not take is offered again after its minute', async () => {
  const relay = await openWith({ logo: a });
  // Leaving the logo out asks the relay to drop it, and the error below means that it still holds
  // it.
  relay.host.setMeta({ passesEnabled: true });
  await relay.take({ error: 'too many' });
  relay.heard();
  await pass(64_500);
  assert.deepEqual(relay.names(), []);
  // The relay must hear a heartbeat answered, or the connection is replaced.
  await relay.comesBack();
  assert.deepEqual(await relay.take(), [undefined, undefined, undefined], 'a reclaim takes no picture away');
  relay.host.close();
});

test('pictures that a connection cannot carry are given up and named, until the owner asks', async () => {
  const relay = await openWith({ logo: a });
  relay.host.setMeta({ logo: a, background: b });
  for (let resend = 0; resend < 3; resend += 1) await relay.comesBack();
  // Online is emitted before the host catches up, so a picture given up during that step would
  // stand last here instead.
  assert.equal(relay.status.at(-1)?.[0], 'online');
  relay.heard();
  for (let more = 0; more < 3; more += 1) await relay.comesBack();
  assert.deepEqual(relay.names(), []);
  const told = relay.status.filter(([event]) => event === 'pictures-not-sent');
  assert.deepEqual(told, [['pictures-not-sent', { slots: ['background'] }]]);
  // The same pictures are enough: setting them again counts as asking, and the background gets a
  // new try.
  relay.host.setMeta({ logo: a, background: b });
  assert.deepEqual(await relay.take(), ['keep', 'b', undefined]);
  relay.host.close();
});
