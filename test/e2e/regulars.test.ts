/*
 * Follows a paper player from the address on the broadcast screen through making a Pass to
 * claiming two cards, then checks that the host sees them. The playlist, the cards and the switch
 * for Passes are put into the database directly, and the application then starts on the same
 * folder. The user-data import stands first so that its effects come before the database module is
 * evaluated.
 */
import '../support/user-data.ts';

import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { Page } from 'playwright-core';
import { generateCardsForPlaylist } from '../../main/cards/index.ts';
import { closeConnection } from '../../main/database/index.ts';
import { type Application, createAccount, startApplication } from '../support/application.ts';
import { switchPasses } from '../support/claims.ts';
import { openTestDatabase } from '../support/database.ts';
import { openTestLibrary, PLAYABLE, sound } from '../support/media-library.ts';
import { takePhone } from '../support/phones.ts';
import { addPlaylist } from '../support/playlist.ts';
import { testFolder } from '../support/user-data.ts';

let app: Application;
after(() => app.stop());

/** Play Game with a playlist loaded, while Player Passes are on. */
const openPlayGame = async (): Promise<Page> => {
  openTestDatabase();
  openTestLibrary();
  // Set in the database before the start, so the test needs no way through the settings.
  switchPasses(true);
  addPlaylist('Hits', sound(60, PLAYABLE), Array(20).fill(0));
  // Generating cards reports failure in its result, so it's checked here and not left to surface
  // later as a refused claim.
  assert.ok(generateCardsForPlaylist('Hits', 3).success);
  // The test lets go of the database before the application opens it.
  closeConnection();
  app = await startApplication({ data: testFolder });
  const hostPage = await app.window('/dist/index.html');
  await createAccount(hostPage);
  await hostPage.getByRole('link', { name: 'Play Game' }).click();
  await hostPage.getByRole('combobox', { name: 'Playlist' }).selectOption('Hits');
  return hostPage;
};

test('a paper player scans the screen, gets a Pass and claims two cards; the host finds them among who played', async () => {
  const hostPage = await openPlayGame();
  await hostPage.getByText('Open the claim page').click();
  const screen = await app.window('digital-broadcast');
  const phone = await (await takePhone()).newPage();
  // Uses the address that the screen shows, as somebody in the room would. `textContent` may be
  // null by its type, hence the fallback.
  await phone.goto((await screen.locator('.address').textContent()) ?? '');
  // The page has been to the hosted site by then, to find out whether it knows the player.
  await phone.getByRole('link', { name: 'Sign in and come straight back' }).waitFor();
  await phone.getByLabel('Your name').fill('Sam Lee');
  await phone.getByLabel('Email address').fill('sam@example.com');
  await phone.getByRole('button', { name: 'Create my Pass' }).click();
  await phone.getByRole('link', { name: 'Claim this round' }).click();
  // Both fields carry the same placeholder and are told apart by position.
  await phone.getByPlaceholder('Card number').nth(0).fill('3');
  await phone.getByPlaceholder('Card number').nth(1).fill('7');
  await phone.getByRole('button', { name: 'Claim this round' }).click();
  // The question has to repeat both numbers as typed, 3 and 7, before the claim is confirmed.
  await phone.getByText('You have entered cards 3 and 7. Is this correct?').waitFor();
  await phone.getByRole('button', { name: "Yes, that's right" }).click();
  await phone.getByText('Counted with cards 3, 7 on Hits.').waitFor();

  // The claim is in before the host starts, so the round that begins now has to take it up.
  await hostPage.keyboard.press('s');
  await hostPage.getByRole('button', { name: 'Who Played' }).click();
  // Nobody ticks the box in this test: it can be checked only because of the claim.
  assert.equal(await hostPage.getByRole('checkbox', { name: /Sam Lee/ }).isChecked(), true);
  // Looks for the domain of the address typed above, so the log may not contain it in any of the
  // steps so far.
  assert.doesNotMatch(app.log(), /@example\.com/);
});
