import '../support/user-data.ts';

import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { generateCardsForPlaylist } from '../../main/cards/index.ts';
import { closeConnection } from '../../main/database/index.ts';
import { type Application, createAccount, startApplication } from '../support/application.ts';
import { switchPasses } from '../support/claims.ts';
import { openTestDatabase } from '../support/database.ts';
import { openTestLibrary, PLAYABLE, sound } from '../support/media-library.ts';
import { takePhone } from '../support/phones.ts';
import { addPlaylist } from '../support/playlist.ts';
import { until } from '../support/until.ts';
import { testFolder } from '../support/user-data.ts';

let app: Application;
let hostPage: Page;

before(async () => {
  openTestDatabase();
  openTestLibrary();
  switchPasses(true);
  addPlaylist('Hits', sound(60, PLAYABLE), Array(20).fill(0));
  assert.ok(generateCardsForPlaylist('Hits', 3).success);
  closeConnection();
  app = await startApplication({ data: testFolder });
  hostPage = await app.window('/dist/index.html');
  await createAccount(hostPage);
  await hostPage.getByRole('link', { name: 'Play Game' }).click();
  await hostPage.getByRole('combobox', { name: 'Playlist' }).selectOption('Hits');
});
after(() => app.stop());

const claim = async (phone: Page, numbers: string[]) => {
  for (const [index, number] of numbers.entries()) await phone.getByPlaceholder('Card number').nth(index).fill(number);
  await phone.getByRole('button', { name: 'Claim this round' }).click();
  await phone.getByText(`You have entered cards ${numbers.join(' and ')}. Is this correct?`).waitFor();
  await phone.getByRole('button', { name: "Yes, that's right" }).click();
};

test('a paper player scans the screen, gets a Pass and claims two cards; the host finds them among who played', async () => {
  await hostPage.getByText('Open the claim page').click();
  const screen = await app.window('digital-broadcast');
  const phone = await (await takePhone()).newPage();
  await phone.goto((await screen.locator('.address').textContent()) ?? '');
  await phone.getByLabel('Your name').fill('Sam Lee');
  await phone.getByLabel('Email address').fill('sam@example.com');
  await phone.getByRole('button', { name: 'Create my Pass' }).click();
  await phone.getByRole('link', { name: 'Claim this round' }).click();
  await claim(phone, ['3', '7']);
  await phone.getByText('Counted with cards 3, 7 on Hits.').waitFor();

  await hostPage.keyboard.press('s');
  await hostPage.getByRole('button', { name: 'Who Played' }).click();
  assert.equal(await hostPage.getByRole('checkbox', { name: /Sam Lee/ }).isChecked(), true);
  await hostPage.keyboard.press('Escape');
});

test('a newcomer signs in by e-mail on the hosted site, comes back known, and reads over their first cards that they count', async () => {
  const { code } = (await hostPage.evaluate(`coreAPI.digital.start('Hits')`)) as { code: string };
  const link = await until(() => app.log().match(new RegExp(`\\S+/join\\?code=${code}`))?.[0], 'the code');
  const phones = await takePhone();
  const phone = await phones.newPage();
  await phone.goto(link);
  await phone.getByText('Sign in to your Player Pass').click();
  await phone.getByLabel('Your email address').fill('kim@example.com');
  await phone.getByRole('button').click();
  await phone.getByLabel('Your name').fill('Kim');
  await phone.getByLabel('Code').fill(await until(() => /sign-in code: (\d+)/.exec(app.log())?.[1], 'the code'));
  await phone.getByRole('button').click();

  await phone.getByText('Signed in as Kim.').waitFor();
  assert.equal(phone.url(), link, 'the token is gone from the address');
  await phone.getByText('Play on my phone').click();
  await phone.click('#join');
  await (await app.window('requests')).getByRole('button', { name: 'Accept' }).click();
  await phone.getByText('Playing as Kim. These cards and any wins are counted').waitFor();
  assert.deepEqual(phones.errors, []);
  assert.doesNotMatch(app.log(), /@example\.com|[?&]pt=/);
});
