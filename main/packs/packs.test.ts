/*
 * Puts the pack handlers through a test page and the sandbox account server, then compares the
 * answers and the files left on disk. The handlers are registered once, and every test starts with
 * an empty save folder, no faults and a fresh login. A fault is set under a request path and bends
 * the answers for that path until it is replaced or cleared. A small script stands in for the save
 * dialog, so a download runs through to the disk without a person.
 */
import assert from 'node:assert/strict';
import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, test } from 'node:test';
import { HOST, sandbox } from '../../test/support/account.ts';
import { hostWho } from '../../test/support/host-dialogs.ts';
import { testFolder } from '../../test/support/user-data.ts';

/**
 * Static imports are evaluated before these awaited ones, so what the support modules set up on
 * loading is already in place when the app's own modules load.
 */
const { openTestDatabase } = await import('../../test/support/database.ts');
const { openPage } = await import('../../test/support/page.ts');
const { registerAccount } = await import('../account/index.ts');
const { importPlaylist } = await import('../transfer/import-playlist.ts');
const { registerPacks } = await import('./index.ts');

registerAccount();
registerPacks();
const { ask } = openPage();
Object.assign(console, { log: () => {}, error: () => {} });

const account = sandbox.accounts.find(HOST.email);
const saved = join(testFolder, 'saved');
const programs = join(testFolder, 'programs');
mkdirSync(programs);
// The folder goes in front, so that a lookup of zenity finds the test's script before an installed
// one.
process.env.PATH = `${programs}:${process.env.PATH}`;

/** A host who saves where the chooser starts, but in a folder of the test's; or one who cancels. */
const choose = (cancel = false) =>
  writeFileSync(
    join(programs, 'zenity'),
    `#!/bin/sh
for value; do case $value in --filename=*) offered="\${value#*=}";; esac; done
${cancel ? 'exit 1' : `echo "${saved}/\${offered##*/}"`}\n`,
    { mode: 0o755 },
  );

// The first test ends logged out, hence the login here. Faults are cleared before it, so that none
// left behind can reach it.
beforeEach(async () => {
  openTestDatabase();
  rmSync(saved, { recursive: true, force: true });
  mkdirSync(saved);
  choose();
  sandbox.switches.faults = {};
  Object.assign(account ?? {}, { organisation_id: 'trial-organisation' });
  await ask('login', HOST);
});

test('a choice is stored once and for good, and a refusal comes in the words of the server', async () => {
  const before = await ask('ostrel-pack-me');
  assert.ok('owned' in before);
  const catalogue = await ask('ostrel-pack-catalogue');
  assert.ok('playlists' in catalogue);
  const owned = before.owned.map(({ slug }) => slug);
  const free = catalogue.playlists.map(({ slug }) => slug).filter((slug) => !owned.includes(slug));

  // One slug is too few as long as more than one pick remains; the refusal names the number from
  // the earlier answer.
  assert.deepEqual(await ask('ostrel-pack-select', free.slice(0, 1)), {
    error: `Choose ${before.picksRemaining} playlists that you do not have yet.`,
  });
  assert.ok(!('error' in (await ask('ostrel-pack-select', free.slice(0, before.picksRemaining)))));
  const after = await ask('ostrel-pack-me');
  assert.ok('owned' in after && after.picksRemaining === 0);

  // The 502 carries no words of the server's, so the status is shown; the 404 brings its own
  // message. The last two end in the catch, where the error itself is put into words.
  const failures: [fault: (typeof sandbox.switches.faults)[string], error: string][] = [
    ['html-502', 'Request failed (502)'],
    [{ status: 404, message: 'No pack' }, 'No pack'],
    ['cut', 'The account server cannot be reached. Check your internet connection.'],
    ['endless', 'The server sent more than this app will read.'],
  ];
  for (const [fault, error] of failures) {
    sandbox.switches.faults['/ostrel-packs/me'] = fault;
    assert.deepEqual(await ask('ostrel-pack-me'), { error });
  }
  // The last fault is still set for this path, yet the answer is about the login.
  await ask('clear-token');
  assert.deepEqual(await ask('ostrel-pack-me'), { error: 'Not logged in' });
});

test('a download is saved whole under the name from the server, or leaves what was there', {
  skip: process.platform !== 'linux',
}, async () => {
  // The number is how many songs the import reports as missing from the library.
  const files = [
    ['export', 'Sea Shanties.zip', 16],
    ['extension', 'Sea Shanties - extension.zip', 18],
  ] as const;
  for (const [type, name, songs] of files) {
    const filePath = join(saved, name);
    assert.deepEqual(await ask('ostrel-pack-download', 'sea-shanties', type), { success: true, filePath });
    // Importing the saved file shows that its content is whole, which the name and the success
    // answer alone would not.
    const imported = await importPlaylist(hostWho(filePath));
    assert.ok(imported.success);
    assert.equal(imported.missingVideos, songs);
  }

  choose(true);
  assert.deepEqual(await ask('ostrel-pack-download', 'sea-shanties', 'song-list'), { canceled: true });

  choose();
  const path = '/ostrel-packs/download/sea-shanties/export';
  // Without a name from the server a download is called slug-type, here sea-shanties-export. A
  // broken one that gets as far as saving under that name would aim at this very file.
  writeFileSync(join(saved, 'sea-shanties-export'), 'from before');
  sandbox.switches.faults[path] = 'cut';
  assert.deepEqual(await ask('ostrel-pack-download', 'sea-shanties', 'export'), {
    error: 'The account server cannot be reached. Check your internet connection.',
  });
  // Without a message the status is shown, and the download returns before the chooser is opened.
  sandbox.switches.faults[path] = { status: 500 };
  assert.deepEqual(await ask('ostrel-pack-download', 'sea-shanties', 'export'), { error: 'Download failed (500)' });
  // The exact listing also rules out a half-written file beside the old one, and anything from the
  // cancelled song list.
  assert.deepEqual(readdirSync(saved).sort(), [
    'Sea Shanties - extension.zip',
    'Sea Shanties.zip',
    'sea-shanties-export',
  ]);
  assert.equal(readFileSync(join(saved, 'sea-shanties-export'), 'utf8'), 'from before');
});
