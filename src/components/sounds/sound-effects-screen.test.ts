/*
 * Runs the Sound Effects screen in a real page against a fake core whose sounds sit in a plain
 * array. The page is worked by role, label and text. What the core was told is then read from that
 * array, so a check covers both the screen and what it saved. Two tests let the fake change the
 * array, while the last holds its answers back with promises to fix the order in which things
 * finish.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { SoundEffect } from '../../../lib/common/sounds/sounds.ts';
import { openScreen } from '../../../test/support/console-screen.ts';

test('a sound is named after its file, kept under a trimmed name, and leaves the sound bar at once', async () => {
  const sounds: SoundEffect[] = [{ id: 'old', title: 'Siren', filename: '/siren.mp3' } as SoundEffect];
  // The first add fails and the second goes through. The editor has to stay open with its values
  // after the failure, since the second Enter sends them again unchanged.
  let refuse = true;
  const { page } = await openScreen('Sound Effects', {
    sounds: {
      list: () => sounds,
      add: (sound) => {
        if (refuse) throw new Error('The disk is full');
        sounds.push({ id: 'new', show_in_bar: 1, ...sound } as SoundEffect);
      },
      update: (sound) => void Object.assign(sounds[0] as SoundEffect, sound),
    },
    dialogs: { selectSoundFile: () => ({ canceled: false, filePaths: ['C:\\Sounds\\Air Horn.mp3'] }) },
  });

  await page.getByRole('checkbox', { name: 'Sound bar', checked: true }).click();
  await page.getByRole('checkbox', { name: 'Sound bar', checked: false }).waitFor();
  // The entry began without show_in_bar and was still ticked, so one click has to store 0 and
  // leave title and filename as they were.
  assert.deepEqual(sounds, [{ id: 'old', title: 'Siren', filename: '/siren.mp3', show_in_bar: 0 }]);

  await page.getByRole('button', { name: 'Add Sound' }).click();
  const editor = page.getByRole('dialog');
  await editor.getByLabel('Name').fill('  ');
  await page.keyboard.press('Enter');
  await page.getByText('Title and sound file are required').waitFor();
  // The name is emptied first so that the chosen file can supply it: "Air Horn.mp3" gives "Air
  // Horn", without folder or extension.
  await editor.getByLabel('Name').fill('');
  await editor.getByRole('button', { name: 'Choose…' }).click();
  await editor.getByText('Air Horn.mp3').waitFor();
  assert.equal(await editor.getByLabel('Name').inputValue(), 'Air Horn');
  await editor.getByLabel('Name').fill(' Horn ');
  await page.keyboard.press('Enter');
  await page.getByText('The disk is full').waitFor();
  refuse = false;
  await page.keyboard.press('Enter');
  await page.getByText('Sound added').waitFor();
  assert.deepEqual(sounds[1], { id: 'new', title: 'Horn', filename: 'C:\\Sounds\\Air Horn.mp3', show_in_bar: 1 });
});

test('a double click on a bin deletes one entry, and a third press the one that came up in its place', async () => {
  const sounds = ['Air Horn', 'Bell', 'Cheer'].map((title) => ({ id: title, title, filename: `/${title}.mp3` }));
  const { page } = await openScreen('Sound Effects', {
    sounds: {
      list: () => sounds as SoundEffect[],
      delete: (id) =>
        void sounds.splice(
          sounds.findIndex((sound) => sound.id === id),
          1,
        ),
    },
  });
  // The pointer stays where hover put it, so each press hits whichever bin has moved under it. The
  // click count is what marks a press as part of a double click.
  const press = async (clickCount: number) => {
    await page.mouse.down({ clickCount });
    await page.mouse.up({ clickCount });
  };
  await page.getByRole('button', { name: 'Delete' }).first().hover();
  await press(1);
  await page.getByText('Air Horn', { exact: true }).waitFor({ state: 'detached' });
  // Bell now stands where Air Horn was. This press is the second half of a double click and must
  // not delete it.
  await press(2);
  assert.equal(sounds.length, 2);
  await press(3);
  await page.getByText('Bell', { exact: true }).waitFor({ state: 'detached' });
  assert.deepEqual(
    sounds.map(({ title }) => title),
    ['Cheer'],
  );
});

test('what is still being saved or deleted closes no editor that was opened since', async () => {
  const sounds = ['Bell', 'Cheer'].map((title) => ({ id: title, title, filename: `/${title}.mp3` })) as SoundEffect[];
  // The first promise holds the delete open and the second the update, so the test decides when
  // each one ends.
  const slow = [Promise.withResolvers<void>(), Promise.withResolvers<void>()] as const;
  const { page } = await openScreen('Sound Effects', {
    sounds: { list: () => sounds, delete: () => slow[0].promise, update: () => slow[1].promise },
  });
  const editor = page.getByRole('dialog');
  const name = editor.getByLabel('Name');
  await page.getByRole('button', { name: 'Delete' }).first().click();
  // Cheer is opened while the delete of Bell is still pending; when that delete ends, this editor
  // must stay.
  await page.getByRole('button', { name: 'Edit' }).last().click();
  await name.fill('Applause');
  slow[0].resolve();
  await page.getByText('Sound deleted').waitFor();

  // Enter starts a save that can't finish yet. Escape, Cancel and further typing must neither
  // close the editor nor change the name until it does.
  await page.keyboard.press('Enter');
  await page.keyboard.press('Escape');
  await editor.getByRole('button', { name: 'Cancel' }).click();
  await page.keyboard.type('!');
  assert.equal(await name.inputValue(), 'Applause', 'the save has to come first');
  slow[1].resolve();
  await editor.waitFor({ state: 'detached' });
});
