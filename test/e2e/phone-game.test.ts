/*
 * Takes a phone through a whole digital game: joining by the code, new colours from the host, a
 * bingo that is called and checked, then a kill and another join. The game is started through
 * `coreAPI` in the console, and the address for the phone is picked from the application's log.
 * The host's answers are clicks in the windows for requests and calls. One phone is used with both
 * copies of the application, so the last check of its `errors` covers the entire test.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { ConsoleAPI } from '../../lib/common/bridge/index.ts';
import { type Application, createAccount, startApplication } from '../support/application.ts';
import { keepPlaylist, songsOfRow } from '../support/phone-night.ts';
import { takePhone } from '../support/phones.ts';
import { until } from '../support/until.ts';

const data = keepPlaylist();

/**
 * Stays undefined if the first start fails, which the hook below has to bear.
 */
let app: Application | undefined;
after(() => app?.stop());

/** Opens the game, and answers with the address that its code leads to. */
const startGame = async ({ window, log }: Application) => {
  const page = await window('/dist/index.html');
  const { code } = (await page.evaluate(`coreAPI.digital.start('hits')`)) as { code: string };
  // The pattern contains this game's code, so the address of another game can't match. The log is
  // read anew on every try, since the line may come after `start` has answered.
  const address = () => log().match(new RegExp(`(?<=Generating QR for: )\\S+code=${code}`))?.[0];
  return { page, code, address: await until(address, 'the code on the join screen') };
};

test('a player joins by the code on the screen, plays in the colours of the host and wins; after a crash the next game begins with card 1', async () => {
  app = await startApplication({ data });
  await createAccount(await app.window('/dist/index.html'));
  const { page, code, address } = await startGame(app);
  await (await app.window('digital-broadcast')).getByText(`Game Code: ${code}`).waitFor();
  assert.equal(await page.evaluate('document.hasFocus()'), true, 'the console keeps the keyboard');

  const phone = await takePhone();
  // Takes the application as an argument because the second join goes to another copy. Waiting for
  // `Card 1` is the check itself: after the kill, numbering that went on would give another card
  // and the wait would time out.
  const joinBy = async (address: string, { window }: Application) => {
    const player = await phone.newPage();
    await player.goto(address);
    await player.fill('#name', 'Ann');
    await player.click('#join');
    await (await window('requests')).getByRole('button', { name: 'Accept' }).click();
    await player.getByText('Card 1').first().waitFor();
    return player;
  };
  const player = await joinBy(address, app);

  // Runs in the page, so the colour is passed in. A call makes a new copy of the theme, replaces
  // just the button in the matched colours and activates the copy. Thrown errors come back as a
  // rejected `evaluate` and fail the test with the message.
  const dye = (colour: string) =>
    page.evaluate(async (colour) => {
      const { themes } = (globalThis as unknown as { coreAPI: ConsoleAPI }).coreAPI;
      const copy = await themes.duplicate();
      if (!copy.success) throw new Error(copy.message);
      const { id } = copy.theme;
      const matched = await themes.matchPaper(id);
      if (!matched.success) throw new Error(matched.message);
      await themes.saveDigital({ id, digital: { ...matched.digital, button: { bg: colour, fg: '#ffffff' } } });
      await themes.setActive(id);
    }, colour);
  const buttonColour = () => player.evaluate("getComputedStyle(document.body).getPropertyValue('--tb-btn-bg')");
  // The second colour has to reach a phone that already shows the first, so one theme is replaced
  // by another during the game.
  for (const colour of ['#203040', '#402030']) {
    await dye(colour);
    await until(async () => (await buttonColour()) === colour, 'the colour on the phone');
  }

  for (const song of songsOfRow(1, 0)) await page.evaluate(`coreAPI.game.songPlayed('${song}')`);
  // The selector matches only while the button is enabled, so the click waits until the phone lets
  // the player call.
  await player.click('#call-bingo:enabled');
  const calls = await app.window('bingo-calls');
  await calls.getByText('Bingo on card #1').waitFor();
  await calls.getByRole('button', { name: 'Check Bingo' }).click();
  await calls.getByText('BINGO!').waitFor();

  app.kill('SIGKILL');
  await app.ended;
  app = await startApplication({ data });
  await joinBy((await startGame(app)).address, app);
  assert.deepEqual(phone.errors, []);
});
