/*
 * Leads one app over an empty data folder through settings, library, playlist, cards and game
 * window, then starts it again over the same folder to see what was kept. Later steps need what
 * earlier ones saved, so the test waits for a confirming text before it goes on.
 */
import assert from 'node:assert/strict';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { type Application, createAccount, newDataFolder, startApplication, until } from '../support/application.ts';
import { sound } from '../support/media-library.ts';

const data = newDataFolder();
const videos = join(data, 'videos');
mkdirSync(videos);
// Sixteen files of three seconds each; the numbers in the library and the playlist below count on
// exactly these.
for (let song = 1; song <= 16; song++) writeFileSync(join(videos, `Artist ${song} - Song ${song}.mp4`), sound(3));

/**
 * Out here so that `after` stops whichever run is the current one, also when the test fails
 * halfway.
 */
let app: Application | undefined;
after(async () => {
  await app?.stop();
  // On Windows a file may stay locked for a moment after the app has ended, hence the retries.
  await rm(data, { recursive: true, force: true, maxRetries: 5 });
});

test('a new host gets from the first start to printed cards and the game on the projector', async () => {
  app = await startApplication({ data });
  const page = await app.window('/dist/index.html');

  await createAccount(page);

  // The answer has to be ready before the click that opens the file dialog; the PDF below gets its
  // path the same way.
  app.willChoose(videos);
  await page.getByRole('link', { name: 'Settings' }).click();
  await page.getByRole('button', { name: 'Choose' }).first().click();
  await page.getByText(videos).waitFor();
  await page.getByRole('button', { name: 'Save Media Files' }).click();
  await page.getByText('General settings saved').waitFor();

  await page.getByRole('link', { name: 'Media Library' }).click();
  await page.getByRole('button', { name: 'Add Media' }).click();
  await page.getByRole('checkbox', { name: 'Select all new files (16)' }).click();
  await page.getByRole('button', { name: 'Add 16 files' }).click();
  await page.getByText('16 file(s) in your library').waitFor();

  await page.getByRole('link', { name: 'Playlists' }).click();
  await page.getByRole('button', { name: 'New Playlist' }).click();
  // The editor is a window of its own; the saved playlist then has to turn up in the first window
  // without a reload.
  const editor = await app.window('playlist-editor');
  await editor.getByPlaceholder('Playlist name').fill('Friday');
  // Without `exact`, "Song 1" would also match "Song 10" to "Song 16", and the click would fail on
  // several boxes.
  for (let song = 1; song <= 16; song++)
    await editor.getByRole('checkbox', { name: `Song ${song}`, exact: true }).click();
  await editor.getByRole('button', { name: 'Add selected' }).click();
  await editor.getByText('Playlist (16)').waitFor();
  await editor.getByRole('button', { name: 'Save Playlist' }).click();
  await page.getByText('Friday').waitFor();

  const pdf = join(data, 'cards.pdf');
  app.willChoose(pdf);
  await page.getByRole('link', { name: 'Cards', exact: true }).click();
  await page.getByRole('button', { name: 'Card Settings' }).click();
  await page.getByLabel('Number of cards').fill('4');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Card settings saved').waitFor();
  await page.getByRole('button', { name: 'Generate' }).click();
  // The first press only opens the dialog, the second one in it starts the work.
  await page.getByRole('dialog').getByRole('button', { name: 'Generate' }).click();
  await page.getByRole('button', { name: 'PDF' }).click();
  // A printing browser of its own takes long to start on a busy machine.
  await page.getByText('PDF created').waitFor({ timeout: 120_000 });
  // A PDF begins with these five bytes, so an empty file or an error page would not pass.
  assert.equal(readFileSync(pdf).subarray(0, 5).toString(), '%PDF-');

  await page.evaluate('coreAPI.game.startWindow()');
  const projector = await app.window('game-broadcast');
  // The window may take a while to reach its full size, so this is polled, not read once.
  await until(() => projector.evaluate('innerWidth === 1920 && innerHeight === 1080'), 'the whole projector');
  assert.equal(await page.evaluate('document.hasFocus()'), true, 'the console keeps the keyboard');

  await app.stop();
  // The password must not be in the log. Read before `app` is replaced, since each run has its own
  // log.
  assert.equal(app.log().includes('sixteen songs'), false);
  // No account is made this time: the heading and the playlist must come from the folder.
  app = await startApplication({ data });
  const home = await app.window('/dist/index.html');
  await home.getByRole('heading', { name: 'The Crown' }).waitFor();
  await home.getByRole('link', { name: 'Playlists' }).click();
  await home.getByText('Friday').waitFor();
});
