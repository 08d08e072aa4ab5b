/*
 * Follows a regular from the claim page to a phone game: signing in with a code, claiming paper
 * cards 3 and 4, then joining without signing in again. The host's steps go through `ask` and the
 * player's through the phone's page, and both meet in the claim address. Passes are switched on
 * first, then the tunnel is started, and only then is its address read.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { ConsoleAPI } from '../../lib/common/bridge/index.ts';
import { type Application, createAccount, startApplication } from '../support/application.ts';
import { keepPlaylist } from '../support/phone-night.ts';
import { takePhone } from '../support/phones.ts';
import { until } from '../support/until.ts';

const data = keepPlaylist();

let app: Application | undefined;
after(() => app?.stop());

test('a regular signs in once, claims paper cards, and finds the round counted on their phone', async () => {
  app = await startApplication({ data });
  const { log, window } = app;
  const page = await window('/dist/index.html');
  await createAccount(page);
  // Turns the function into source text and calls it in the page with the `coreAPI` there. A
  // question can therefore use nothing from the surrounding scope, and its answer has to survive
  // being passed back from the browser.
  const ask = <Answer>(question: (api: ConsoleAPI) => Promise<Answer>): Promise<Answer> =>
    page.evaluate(`(${question})(coreAPI)`);
  await ask(({ players }) => players.setEnabled(true));
  const opened = await ask(({ players }) => players.startClaimTunnel());
  assert.ok(opened.success, opened.error);
  const address = await ask(({ players }) => players.getClaimUrl());

  const phone = await takePhone();
  const player = await phone.newPage();
  await player.goto(String(address));
  await player.getByRole('link', { name: 'Sign in and come straight back' }).click();
  await player.getByLabel('Your email address').fill('ann@example.com');
  await player.getByRole('button', { name: 'Send me a code' }).click();
  // The code is taken from the application's log. It's polled because the line may be written
  // after the click has returned; the lookbehind leaves the six digits alone in the match.
  const code = await until(() => log().match(/(?<=sign-in code: )\d{6}/)?.[0], 'the code');
  await player.getByLabel('Code').fill(code);
  await player.getByLabel('Your name').fill('Ann');
  await player.getByRole('button', { name: 'Sign in' }).click();

  await player.getByText('Playing as Ann.').waitFor();
  await player.getByLabel('Card number 1').fill('3');
  await player.getByLabel('Card number 2').fill('4');
  await player.getByRole('button', { name: 'Claim this round' }).click();
  await player.getByRole('button', { name: "Yes, that's right" }).click();
  // Claimed before the phone game starts, so the cards are counted for paper play on the playlist.
  await player.getByText('Counted with cards 3, 4 on Hits.').waitFor();

  const started = await ask(({ digital }) => digital.start('hits'));
  assert.ok(started.success);
  // The leading slash replaces the path but keeps the origin of the claim address. Browsers keep
  // cookies and storage by site, so the earlier sign-in can be found again, as the next wait
  // confirms.
  await player.goto(new URL(`/join?code=${started.code}`, String(address)).href);
  await player.getByText('Signed in as Ann.').waitFor();
  await player.getByRole('link', { name: 'Play on my phone' }).click();
  await player.click('#join');
  await (await window('requests')).getByRole('button', { name: 'Accept' }).click();
  await player.getByRole('heading', { name: "You're in for this round" }).waitFor();
  await player.getByRole('button', { name: 'Start playing' }).click();
  await player.getByText('Card 1').first().waitFor();
  assert.deepEqual(phone.errors, []);
  // Checked last, so that the log read here covers the sign-in, the claim and the join.
  assert.doesNotMatch(log(), /ann@example|[?&]pt=/, 'neither addresses nor tokens');
});
