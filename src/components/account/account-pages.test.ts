/*
 * Drives the Settings and Profile screens as a host would and checks what reaches the core. Each
 * test opens a screen through `openScreen` with its own answers for the core calls, then clicks
 * and types by label and role. Calls that matter are recorded in arrays or held back by a promise.
 * Saves run asynchronously, so a test waits for the text that tells of the result before it
 * compares what was recorded.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { DisplaySettings, GeneralSettings } from '../../../lib/common/account/settings.ts';
import { HOST, openScreen } from '../../../test/support/console-screen.ts';
import { until } from '../../../test/support/until.ts';

test('settings are saved whole, as they stand on the page', async () => {
  // The overlay image has no row on the page, yet the save must still carry it: the whole record
  // is written, not just the rows.
  const general = {
    id: 1,
    file_library_directory: '/old',
    winner_video_file: '/winner.mp4',
    overlay_image_file: '/has no row.png',
  } as GeneralSettings;
  const display = {
    id: 1,
    video_font_size: 48,
    video_opacity: 80,
    video_font_color: null,
    video_background_color: null,
  } as DisplaySettings;
  // One list takes the saves of both cards and the message to the Game Window, so their order is
  // checked too.
  const saved: unknown[] = [];
  const { page } = await openScreen('Settings', {
    settings: {
      getGeneral: () => general,
      getDisplay: () => display,
      updateGeneral: (settings) => void saved.push(settings),
      updateDisplay: (settings) => void saved.push(settings),
    },
    dialogs: {
      selectDirectory: () => ({ canceled: false, filePaths: ['/new'] }),
      // A cancelled chooser must leave the logo alone. The strict comparison below would fail if
      // the save gained a `logo_image_file` of null.
      selectImage: () => ({ canceled: true, filePaths: [] }),
    },
    game: { sendToWindow: (channel, settings) => void saved.push(channel, settings) },
  });

  const row = (name: string) => page.getByRole('group', { name });
  await row('Media library folder').getByRole('button', { name: 'Choose…' }).click();
  await row('Media library folder').getByText('/new').waitFor();
  await row('Logo image').getByRole('button', { name: 'Choose…' }).click();
  await row('Winner video').getByRole('button', { name: 'Clear' }).click();
  await row('Winner video').getByText('None selected').waitFor();
  await page.getByRole('button', { name: 'Save Media Files' }).click();
  await page.getByText('General settings saved').waitFor();
  // `splice(0)` hands over what was recorded and empties the list, so the last assertion sees the
  // display save alone.
  assert.deepEqual(saved.splice(0), [{ ...general, file_library_directory: '/new', winner_video_file: null }]);

  // 300 lies beyond the 200 at which the arrow keys stop, and must be kept as typed.
  await row('Video overlay').getByLabel('Font').fill('300');
  // An emptied number is saved as 0, not as null.
  await row('Video overlay').getByLabel('Opacity').fill('');
  // Stored in lower case and without the hash: '#AA00FF' becomes 'aa00ff'.
  await row('Video overlay').getByLabel('Colour').fill('#AA00FF');
  await page.getByRole('button', { name: 'Save Display Settings' }).click();
  await page.getByText('Display settings saved').waitFor();
  const changed = { ...display, video_font_size: 300, video_opacity: 0, video_font_color: 'aa00ff' };
  // The settings are stored first; only then do the channel and the same settings go to the
  // window.
  assert.deepEqual(saved, [changed, 'update-display-settings', changed]);
});

test('whoever leaves Settings with unsaved edits is asked first, once', async () => {
  const { page } = await openScreen('Settings', {
    settings: {
      getGeneral: () => ({ id: 1 }) as GeneralSettings,
      getDisplay: () => ({ id: 1 }) as DisplaySettings,
      updateDisplay: () => {},
    },
    dialogs: { selectDirectory: () => ({ canceled: false, filePaths: ['/new'] }) },
    game: { sendToWindow: () => {} },
  });
  const library = page.getByRole('group', { name: 'Media library folder' });
  await library.getByRole('button', { name: 'Choose…' }).click();
  // This card is saved while the media card is not. Leaving must still raise the question, since
  // one card's save does not settle the other's edits.
  await page.getByRole('group', { name: 'Video overlay' }).getByLabel('Font').fill('30');
  await page.getByRole('button', { name: 'Save Display Settings' }).click();
  await page.getByText('Display settings saved').waitFor();
  const home = page.getByRole('link', { name: 'Home', exact: true });
  await home.click();
  await page.getByRole('button', { name: 'Stay' }).click();
  // Whoever stays finds the unsaved folder as it was.
  await library.getByText('/new').waitFor();
  await home.click();
  await page.getByRole('button', { name: 'Leave anyway' }).click();
  await page.getByRole('heading', { name: 'Recent Games' }).waitFor();
  // The edits were given up with the last answer, so this link must lead on without a second
  // question.
  await page.getByRole('link', { name: 'Playlists', exact: true }).click();
  await page.getByRole('heading', { name: 'Playlists', level: 1 }).waitFor();
});

test('the whole console follows the Player Pass switch, and what was chosen on Settings is still there', async () => {
  const { page } = await openScreen('Settings', {
    settings: { getGeneral: () => ({ id: 1 }) as GeneralSettings, getDisplay: () => ({ id: 1 }) as DisplaySettings },
    dialogs: { selectDirectory: () => ({ canceled: false, filePaths: ['/new'] }) },
    players: { setEnabled: (enabled) => ({ success: true, enabled }) },
  });
  const library = page.getByRole('group', { name: 'Media library folder' });
  await library.getByRole('button', { name: 'Choose…' }).click();
  await page.getByRole('checkbox', { name: 'Let players claim a Player Pass' }).click();
  // Waiting for the link makes sure the console has taken in the switch before the folder is
  // looked at.
  await page.getByRole('link', { name: 'Players' }).waitFor();
  // `getGeneral` gives no folder, so a screen built anew by the switch would have lost this text.
  await library.getByText('/new').waitFor();
});

test('the profile counts as saved only once this computer has it, and a refusal of the server is told', async () => {
  // Read afresh at each call, so clearing it further down lets the second save succeed.
  let localFailure: string | undefined = 'Profile not found';
  const { page } = await openScreen('Profile', {
    profile: {
      update: () => (localFailure ? { error: localFailure } : { success: true }),
      updateServer: ({ businessname }) => ({ error: `<b>${businessname}</b> is taken` }),
    },
    organisation: { get: () => ({ organisation: null }) },
  });
  await page.getByLabel('Business name').fill('Owl Nights');
  await page.keyboard.press('Enter');
  await page.getByText('Save failed').waitFor();
  await page.getByText('Profile not found').waitFor();
  localFailure = undefined;
  await page.getByRole('button', { name: 'Save Changes' }).click();
  await page.getByText('Profile saved').waitFor();
  // Matched as visible text: the tags in the server's answer must appear as characters, not as
  // bold type.
  await page.getByText('<b>Owl Nights</b> is taken').waitFor();
  // `count()` does not wait, so it comes after the messages of the save, when the page has long
  // been drawn.
  assert.equal(await page.getByRole('heading', { name: 'Organisation' }).count(), 0);

  await page.getByRole('button', { name: 'Sign Out' }).click();
  await page.getByText('Sign in to your account').waitFor();
});

test('a save sends what the host changed, and keeps what is typed meanwhile', async () => {
  // A copy, because `update` below writes into it and `HOST` is shared with other tests.
  const profile = { ...HOST };
  const sent: string[] = [];
  // Holds the first save open at the server until the test has typed into another field.
  const slow = Promise.withResolvers<void>();
  const { page, push } = await openScreen('Profile', {
    profile: {
      get: () => profile,
      update: (change) => {
        Object.assign(profile, change);
        return { success: true };
      },
      updateServer: async (updates) => {
        // Turned into text at once, so a later change to the object cannot alter what was
        // recorded.
        sent.push(JSON.stringify(updates));
        await slow.promise;
        return {};
      },
    },
    organisation: { get: () => ({ organisation: null }) },
  });
  await page.getByLabel('First name').fill('Ada');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Saving…' }).waitFor();
  await page.getByLabel('Last name').fill('Moss');
  // The core reports the profile with the new first name but the old last name, which must not
  // overwrite the field being typed in.
  await push('profile.onUpdateFooter', profile);
  // From here on the promise stays resolved, so the second save passes without a stop.
  slow.resolve();
  await page.getByText('Profile saved').waitFor();
  assert.equal(await page.getByLabel('Last name').inputValue(), 'Moss');
  await page.keyboard.press('Enter');
  // Enter only starts the save, so the test waits for the second call instead of reading the list
  // at once.
  await until(() => sent.length === 2, 'the second save');
  // The first name was saved already and must not be sent again: each save holds just its own
  // change.
  assert.deepEqual(sent, ['{"firstname":"Ada"}', '{"lastname":"Moss"}']);
});

test('a refused name for the organisation stays in its field', async () => {
  const names: string[] = [];
  const { page } = await openScreen('Profile', {
    organisation: {
      get: () => ({ organisation: { name: 'Fox Group' } }),
      rename: (name) => {
        names.push(name);
        // The first attempt is refused and the second, with the same name, is accepted.
        return names.length === 1 ? { success: false, error: 'Too short' } : { success: true, organisation: { name } };
      },
    },
  });
  await page.getByRole('button', { name: 'Rename this business' }).click();
  // Enter on an unchanged name closes the field without a call; `names` would hold three entries
  // otherwise.
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Rename this business' }).press('Enter');
  // Typing replaces the old name, and the spaces around the new one are cut off: 'Owl' arrives,
  // not 'Fox Group Owl'.
  await page.keyboard.type(' Owl ');
  await page.keyboard.press('Enter');
  await page.getByText('Too short').waitFor();
  // Nothing is typed again, so this succeeds only if the refused name and the focus are still in
  // the field.
  await page.keyboard.press('Enter');
  await page.getByText('Business renamed').waitFor();
  assert.deepEqual(names, ['Owl', 'Owl']);
});
