/*
 * Drives the dialogs of the Play Game screen through a console page whose core API answers with
 * what each test supplies. `openPlayGame` lays a test's answers over a few shared defaults and
 * clicks through to the screen, and the test then works the dialog as a host would. Calls into the
 * core are noted in arrays or counters, so that a test can check both what the page shows and what
 * it asked for. In the last test the talk also runs the other way, with `push` raising core events
 * on the page.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type {
  GameSettingsAnswer,
  GameSettingsChange,
  GameSettingsSaved,
} from '../../../../lib/common/game/settings.ts';
import type { ScreenCheckReport } from '../../../../lib/common/shell/screens.ts';
import { type CoreAnswers, openConsolePage } from '../../../../test/support/core-api.ts';

const host = {
  id: 'host',
  businessName: 'The Fox',
  email: null,
  firstName: null,
  lastName: null,
  deviceId: null,
  organisation_id: null,
};

/**
 * The merge is one level deep: a test that passes its own `venues`, say, replaces that whole group
 * and has to supply every call of it that the page will make.
 */
const openPlayGame = async (answers: CoreAnswers) => {
  const console = await openConsolePage({
    auth: { getToken: () => 'token' },
    profile: { get: () => host, sync: () => ({ success: false, error: 'offline' }) },
    players: { isEnabled: () => false },
    venues: { list: () => [] },
    sounds: { list: () => [] },
    ...answers,
  });
  await console.page.getByRole('link', { name: 'Play Game' }).first().click();
  return console;
};

test('a refused setting is said beside its field, and a saved one reaches an open Game Window', async () => {
  const refusal = 'The clip length must be longer than the auto-mark delay (20 seconds).';
  const saves: GameSettingsChange[] = [];
  const told: string[] = [];
  const { page } = await openPlayGame({
    settings: {
      getGame: () =>
        ({ clip_mode_enabled: 0, clip_seconds: 15, digital_auto_mark_delay_seconds: 20 }) as GameSettingsAnswer,
      updateGame: (changes): GameSettingsSaved => {
        saves.push(changes);
        // The numbers stay the same in both saves: a 15-second clip against a 20-second delay.
        // Only the clip switch decides, so the first save is refused and the second, with clips
        // off, goes through.
        return changes.clip_mode_enabled
          ? { success: false, field: 'clip_seconds', error: refusal }
          : { success: true };
      },
    },
    game: { sendToWindow: (channel) => void told.push(channel) },
  });
  await page.getByRole('button', { name: 'Game Settings', exact: true }).click();
  await page.getByRole('tab', { name: 'General' }).click();
  await page.getByLabel('Play clips').check();
  // Moves away from the tab with the clip settings before saving. The check on the clip length
  // below then finds its field without the test going back there by hand.
  await page.getByRole('tab', { name: 'Sound' }).click();
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('alert').getByText(refusal).waitFor();
  assert.equal(await page.getByLabel('Clip length (seconds)').getAttribute('aria-invalid'), 'true');
  // A refused save must tell the Game Window nothing, so no channel has been used up to here.
  assert.deepEqual(told, []);

  await page.getByLabel('Play clips').uncheck();
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Game settings saved').waitFor();
  assert.equal(saves.length, 2);
  // Looks at the last three messages only, in their order; whatever was sent before them doesn't
  // matter to this test.
  assert.deepEqual(told.slice(-3), [
    'update-game-name-overlay',
    'update-artist-title-settings',
    'update-winning-pattern-overlay',
  ]);
});

test('Screen Check leads a host who did not see the test card to what helps, and takes the card down', async () => {
  // Both displays get the same size and bounds, so the page can tell them apart only by id, label
  // and `internal`.
  const [laptop, tv] = [
    { id: 1, label: 'Built-in display', internal: true },
    { id: 2, label: 'TV', internal: false },
  ].map((display) => ({ ...display, width: 1920, height: 1080, bounds: { x: 0, y: 0, width: 1920, height: 1080 } }));
  const report = { platform: 'linux', displays: [laptop, tv], console: laptop, display: tv, verdict: 'ok' };
  let closed = 0;
  const { page } = await openPlayGame({
    settings: { getGame: () => ({}) as GameSettingsAnswer },
    screens: {
      check: () => report as ScreenCheckReport,
      test: () => ({ success: true, label: 'TV' }),
      closeTest: () => {
        closed += 1;
        return true;
      },
    },
  });
  await page.getByRole('button', { name: 'Screen Check' }).click();
  await page.getByText('The game will open on TV').waitFor();
  await page.getByRole('button', { name: 'Test the venue screen' }).click();
  await page.getByRole('button', { name: "It's not on the TV" }).click();
  await page.getByRole('heading', { name: 'How to fix it' }).waitFor();
  await page.getByText("In your system's display settings").waitFor();
  // Saying that the card wasn't seen already takes it down, before the host leaves the dialog.
  assert.equal(closed, 1);
  await page.getByRole('button', { name: 'Check again' }).click();
  await page.getByRole('button', { name: 'Test the venue screen' }).click();
  // More than one button can answer to "Close", hence the last one. The wait for the dialog to
  // detach comes before the count, so that closing has run its course. The second card adds one
  // call to the first, which makes two; "Check again" adds none.
  await page.getByRole('button', { name: 'Close' }).last().click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  assert.equal(closed, 2, 'the card never outlives the dialog');
});

test('the remote shows how the phone gets in, also when it began before the screen was opened', async () => {
  const asked: string[] = [];
  // Resolves once the page reports that it listens. Pushing earlier would race the page's start,
  // and the events could go by unheard.
  const listening = Promise.withResolvers<void>();
  const { page, push } = await openPlayGame({
    remote: {
      setPlayGameListening: () => listening.resolve(),
      start: () => void asked.push('start'),
      stop: () => void asked.push('stop'),
    },
    system: { getQRDataURL: (text) => `data:image/png;base64,${btoa(text)}` },
  });
  await listening.promise;
  const toast = page.getByText('on the remote');
  await push('remote.onInfo', { url: 'http://192.168.1.20:4000', pin: '4711' });
  await push('remote.onPinFailures', { count: 2 });
  // Two wrong PINs stay below what the host is told about; the push with a count of 3 brings the
  // toast.
  assert.equal(await toast.count(), 0, 'the host knows already');
  await push('remote.onPinFailures', { count: 3 });
  await page.getByText('3 wrong PINs have been tried on the remote', { exact: true }).waitFor();

  // The dialog opens only now, after address, PIN and failures were pushed, so all it shows must
  // have been kept by the screen while it was closed.
  await page.getByRole('button', { name: 'Remote', exact: true }).click();
  const dialog = page.getByRole('dialog', { name: 'Mobile Remote' });
  await dialog.getByText('Active').waitFor();
  await dialog.getByText('http://192.168.1.20:4000').waitFor();
  await dialog.getByText('PIN: 4711').waitFor();
  await dialog.getByRole('img', { name: 'Remote QR' }).waitFor();
  await dialog.getByText('3 wrong PINs have been tried on the remote. If that').waitFor();
  await dialog.getByRole('button', { name: 'Stop Remote' }).click();
  // Pressing Stop only asks the core. The dialog turns to "Off" on this event, which the test has
  // to raise itself.
  await push('remote.onStopped');
  await dialog.getByText('Off').waitFor();
  await dialog.getByRole('button', { name: 'Start Remote' }).click();
  assert.deepEqual(asked, ['stop', 'start']);
  // Text is matched as a part and without regard to case, so this covers the old PIN and the
  // warning about wrong PINs alike. Neither may come back on Start before new details arrive.
  assert.equal(await dialog.getByText('PIN').count(), 0);
});
