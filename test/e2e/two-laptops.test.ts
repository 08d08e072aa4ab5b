/*
 * Runs two copies of the application, with separate data folders, against one account server and
 * checks that they end up with common players and standings. Both sign in with the same account,
 * which the file creates before the test. `openLaptop` gives a copy one player and one win, and
 * the test then syncs them in a fixed order and reads the table on the first.
 */
import assert from 'node:assert/strict';
import { rm } from 'node:fs/promises';
import { after, test } from 'node:test';
import type { Page } from 'playwright-core';
import type { ConsoleAPI } from '../../lib/common/bridge/index.ts';
import { TRIAL_ORGANISATION } from '../../sandbox/profiles.ts';
import { startSandbox } from '../../sandbox/server.ts';
import { startApplication } from '../support/application.ts';

const HOST = { email: 'robin@harbour.example', password: 'correct horse battery' };

const sandbox = await startSandbox();
after(sandbox.close);
// `add` returns the account, which is passed straight on to receive the password that both laptops
// log in with.
sandbox.accounts.setPassword(
  sandbox.accounts.add({
    email: HOST.email,
    businessname: 'Harbour',
    firstname: 'Robin',
    lastname: 'Vale',
    organisation_id: TRIAL_ORGANISATION.id,
  }),
  HOST.password,
);

/** A laptop of the business with Player Passes on, at its Players screen, where one player has won a card. */
const openLaptop = async (player: string): Promise<Page> => {
  // No `data` is given, so the folder is taken from `app.data` for the removal.
  const app = await startApplication({ environment: { SERVER_URL: sandbox.url } });
  // Registered right after the start, so a failure further down still stops the copy. The stop
  // comes before the folder is removed.
  after(async () => {
    await app.stop();
    await rm(app.data, { recursive: true, force: true, maxRetries: 5 });
  });
  const page = await app.window('/dist/index.html');
  await page.getByLabel('Email').fill(HOST.email);
  // `exact` keeps other labels that contain the word from matching too.
  await page.getByLabel('Password', { exact: true }).fill(HOST.password);
  await page.keyboard.press('Enter');
  await page.getByRole('link', { name: 'Settings' }).click();
  await page.getByLabel('Let players claim a Player Pass').click();
  await page.getByRole('link', { name: 'Players' }).click();
  await page.getByRole('button', { name: 'Add Player' }).click();
  await page.getByLabel('Display name').fill(player);
  await page.getByLabel('Email address').fill(`${player}@quiz.example`);
  await page.keyboard.press('Enter');
  // The Pass has to exist before the list is read: with an empty list `pass?.id` would be
  // undefined, and the win would go in without a player.
  await page.getByText('Pass created').waitFor();
  await page.evaluate(async () => {
    const { players } = (globalThis as unknown as { coreAPI: ConsoleAPI }).coreAPI;
    const [pass] = await players.listPasses({});
    await players.recordManualWin({ cardNumber: 12, patternType: 'full', passId: pass?.id });
  });
  return page;
};

test('two laptops of a business share their players and a table', async () => {
  const [first, second] = await Promise.all([openLaptop('sam'), openLaptop('kim')]);
  // The order matters: the second laptop sends its player first, so the first one finds it when it
  // syncs. The other way round, the first laptop would know its own player alone and the count of
  // 2 would not appear.
  await second.getByRole('button', { name: 'Sync Now' }).click();
  await second.getByText(/sent to the server/).waitFor();
  await first.getByRole('button', { name: 'Sync Now' }).click();
  await first.getByText('2 players have played at your business across every machine it runs').waitFor();

  await first.getByRole('link', { name: 'Venues' }).click();
  await first.getByRole('button', { name: 'New Competition' }).click();
  await first.getByLabel('Name').fill('Summer Cup');
  await first.keyboard.press('Enter');
  await first.getByRole('button', { name: 'Standings and scoring' }).click();
  await first.getByText('Across every machine your business runs.').waitFor();
  // The first row holds the headings and is cut off. Line breaks and runs of spaces in the cells
  // become single spaces, and the rows are sorted because both players share rank 1 with 5 points
  // from one win, so their order isn't part of the check.
  const rows = await first.getByRole('grid', { name: 'Standings' }).getByRole('row').allInnerTexts();
  assert.deepEqual(
    rows
      .slice(1)
      .map((row) => row.replaceAll(/\s+/g, ' '))
      .sort(),
    ['1 kim 5 pts · 0 games · 0 cards · 1 win', '1 sam 5 pts · 0 games · 0 cards · 1 win'],
  );
});
