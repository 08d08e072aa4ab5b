/*
 * Covers the pack screen on two levels. The first two tests call the plain functions for the
 * pack's texts, the picks and the training video's addresses. The last two open the real screen
 * through openScreen with prepared coreAPI answers, and use promises they resolve themselves to
 * hold a call open at the moment that matters.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { OwnPack } from '../../../lib/common/packs/pack.ts';
import { openScreen } from '../../../test/support/console-screen.ts';
import { packState, pick } from './pack-state.ts';
import { chapterSeconds, embedAddress, embedWithOptions } from './training-player.ts';

/**
 * Gives List A to List D, the names by which the buttons are found further down.
 */
const catalogue = ['a', 'b', 'c', 'd'].map((slug) => ({ slug, name: `List ${slug.toUpperCase()}` }));
const packOf = (owned: string[], picksRemaining: number): OwnPack => ({
  planCode: 'music_bingo_ostrel',
  owned: owned.map((slug) => ({ slug })),
  picksRemaining,
});

test('what the screen says of a pack', () => {
  // An owned slug that is not in the catalogue, such as 'gone', is not counted. With 'a' owned, b,
  // c and d remain, hence 'Pick 1 of your 3'. The third text is left out where no picks are left,
  // as the screen does not show it then.
  const cases: [pack: OwnPack | null, countLine: string, pickLine?: string][] = [
    [null, '0 playlists ready to download.'],
    [packOf(['gone'], 0), '0 playlists ready to download.'],
    [packOf(['a'], 0), '1 playlist ready to download.'],
    [packOf(['a'], 1), 'Choose 1 playlist to complete your pack.', 'Pick 1 of your 3 remaining playlists'],
    [packOf([], 3), 'Choose 3 playlists to complete your pack.', 'Hand-pick your 3 playlists from all 4'],
  ];
  for (const [pack, countLine, pickLine] of cases) {
    const state = packState(catalogue, pack);
    assert.equal(state.countLine, countLine);
    if (pickLine) assert.equal(state.pickLine, pickLine);
  }
  // With both picks used, a third slug changes nothing, while pressing a chosen one takes it out
  // and frees a pick.
  assert.deepEqual(pick(['c', 'a'], 'b', 2), ['c', 'a']);
  assert.deepEqual(pick(['c', 'a'], 'c', 2), ['a']);
});

test('the player is made for the video that a link names, and starts at a chapter', () => {
  // Node has no location of its own. The addresses expected below are those for a page under
  // file:, and they carry no origin.
  Object.assign(globalThis, { location: { protocol: 'file:', origin: 'null' } });
  const player = 'https://www.youtube.com/embed/abc-DEF_123';
  const links: [link: string, address: string | null][] = [
    ['https://youtu.be/abc-DEF_123?t=9', player],
    ['https://www.youtube.com/watch?list=x&v=abc-DEF_123&t=9', player],
    ['https://www.youtube.com/@tavelo', null],
    ['', null],
  ];
  for (const [link, address] of links) assert.equal(embedAddress(link), address, link);
  assert.equal(embedWithOptions(player, null), `${player}?enablejsapi=1`);
  // Zero is a real chapter, not a missing one, so it must still add the start and autoplay options
  // that null leaves out.
  assert.equal(embedWithOptions(player, 0), `${player}?enablejsapi=1&start=0&autoplay=1`);
  // 2:18 is 2 × 60 + 18 = 138, and 1:02:18 is 3600 + 120 + 18 = 3738. More than three parts, a
  // negative part or plain words give null.
  const times: [time: string, seconds: number | null][] = [
    ['2:18', 138],
    ['1:02:18', 3738],
    ['0:00', 0],
    ['1:2:3:4', null],
    ['2:-1', null],
    ['soon', null],
  ];
  for (const [time, seconds] of times) assert.equal(chapterSeconds(time), seconds, time);
});

test('a refused choice stays in its dialog, a confirmed one is there to download, one file at a time', async () => {
  // Replaced by the accepted selection, so that the screen's next call of me() finds no picks left
  // and shows the downloads.
  let pack = packOf(['a'], 2);
  const sent: unknown[] = [];
  // Keeps the download running until the test resolves it, so another button can be pressed
  // meanwhile.
  const file = Promise.withResolvers<void>();
  const { page } = await openScreen('Ostrel Pack', {
    ostrelPack: {
      catalogue: () => ({ playlists: catalogue }),
      me: () => pack,
      select: (slugs) => {
        sent.push(slugs);
        // Only the first attempt is refused. The tags in the message must appear as written, not
        // as markup.
        if (sent.length === 1) return { error: 'Try <b>later</b>' };
        pack = packOf(['a', ...slugs], 0);
        return pack;
      },
      download: async (slug, type) => {
        sent.push([slug, type]);
        await file.promise;
        return { success: true, filePath: '/files/list.zip' };
      },
    },
  });
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await button('List D').click();
  await button('List B').click();
  // Two picks were allowed and D and B have used them.
  assert.ok(await button('List C').isDisabled());
  await button('Confirm Selection').click();
  await page.getByText('These 2 playlists will be added').waitFor();
  await button('Confirm').click();
  await page.getByText('Try <b>later</b>').waitFor();
  // Confirms again without picking anew, which shows that the dialog and the choice both outlived
  // the refusal.
  await button('Confirm').click();
  await page.getByText('Playlists confirmed').waitFor();

  await button('Playlist Extension — List D').click();
  await page.locator('[aria-busy=true], .animate-turn').first().waitFor();
  // Without force, Playwright would wait for the disabled button to become enabled. The press must
  // have no effect while the other file is under way.
  await button('Playlist Export (zip) — List B').click({ force: true });
  file.resolve();
  await page.getByText('/files/list.zip').waitFor();
  // The same choice was sent twice, in the order of picking and not of the catalogue, and the zip
  // of List B was never asked for.
  assert.deepEqual(sent, [
    ['d', 'b'],
    ['d', 'b'],
    ['d', 'extension'],
  ]);
});

test('a pack that could not be loaded is no matter of the next screen', async () => {
  // Left open until the screen has been closed, so the error arrives with nobody there to read it.
  const answer = Promise.withResolvers<{ error: string }>();
  const { page } = await openScreen('Playlists', {
    ostrelPack: { catalogue: () => ({ playlists: catalogue }), me: () => answer.promise },
  });
  await page.getByRole('link', { name: 'Ostrel Pack' }).click();
  await page.getByText('Loading your ostrel pack…').waitFor();
  await page.getByRole('link', { name: 'Home', exact: true }).click();
  await page.getByRole('heading', { name: 'Recent Games' }).waitFor();
  answer.resolve({ error: 'No pack' });
  // The question was asked before this one, so its answer is there as well.
  await page.evaluate('coreAPI.players.isEnabled().then(() => new Promise(requestAnimationFrame))');
  // The late error must not raise a toast on the home screen, because reload checks isShown after
  // its wait.
  assert.equal(await page.getByText('No pack').count(), 0);
});
