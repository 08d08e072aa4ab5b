/*
 * Exports a configuration from one test database, imports it into another and compares tables,
 * themes, pictures, messages and answers. Opening a fresh test database between the two steps
 * plays the part of the other computer, while the archive stays in the test folder. Older, foreign
 * and damaged files are made by changedFile, which alters the data of a real export, so a file
 * differs from a good one just where the test wants it to. Dialogs are answered by scripted hosts.
 * A running game, a round and songs being added are states outside the tables, so the tests that
 * set them also end them.
 */
import assert from 'node:assert/strict';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, test } from 'node:test';
import { FONTS } from '../../lib/cards/card-settings-defaults.ts';
import type { ImportAnswer } from '../../lib/common/transfer/answers.ts';
import { readExport } from '../../lib/transfer/archive.ts';
import { CONFIGURATION_SECTIONS, type Row } from '../../lib/transfer/configuration-file.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { contents, fillEveryTable } from '../../test/support/full-set-up.ts';
import { hostWho } from '../../test/support/host-dialogs.ts';
import { chooseLibrary, library, openTestLibrary, put, readingsThatHold } from '../../test/support/media-library.ts';
import { pngOf } from '../../test/support/theme-pictures.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { row, rows, run } from '../database/index.ts';
import { on } from '../events.ts';
import { beginDigitalGame, forgetDigitalGame, seeWhetherPlaying } from '../game/index.ts';
import { addMedia } from '../library/add-media.ts';
import { duplicate, savePrint, setDefaultPrint, stagePrintImage } from '../themes/change-themes.ts';
import { list, themeImages } from '../themes/index.ts';
import { exportConfiguration } from './export-configuration.ts';
import { importConfiguration } from './import-configuration.ts';

/**
 * Themes are left out because an import joins them to those already present instead of replacing
 * the table; they have a test of their own.
 */
const tables = Object.keys(CONFIGURATION_SECTIONS).filter((name) => name !== 'card_themes');
const archive = join(testFolder, 'set-up.zip');

beforeEach(() => {
  openTestDatabase();
  openTestLibrary();
});

const exportTo = (path: string) => exportConfiguration(hostWho(path));
/**
 * presses maps the title of a box to the index of the button pressed. A box without an entry is
 * answered so that the import goes on.
 */
const importFrom = (path: string, presses = {}) => importConfiguration(hostWho(path, presses));

/** The data of an export of the full set-up, changed and written as a bare file. */
const changedFile = async (change: (data: Record<string, unknown>) => unknown) => {
  fillEveryTable();
  await exportTo(archive);
  const data = (await readExport(archive)) as Record<string, unknown>;
  const path = join(testFolder, 'changed.json');
  // A change may return new data or edit the given object and return nothing; in the second case
  // the edited object is written.
  writeFileSync(path, JSON.stringify(change(data) ?? data));
  return path;
};

/** What belongs to one computer, or is made anew by every import. */
const NOT_CARRIED: Readonly<Record<string, Row>> = {
  playlist_videos: { id: undefined },
  winning_patterns: { id: undefined },
  display_settings: { id: undefined },
  cards: { issued: 0 },
  player_passes: { email: null, email_verified_at: null, email_redacted: 1 },
  general_settings: { id: undefined, badges_resynced_at: null, demo_night_dismissed: 0, venue_display: null },
  game_settings: { id: undefined, current_game_history_id: null, digital_transport: null },
  card_generation_settings: { id: undefined, ...FONTS },
};

test('an archive opens on another computer with everything it was made of', async () => {
  fillEveryTable();
  const sent = contents(tables);
  // The count follows from the files named by fillEveryTable, so it changes with that set-up.
  assert.deepEqual(await exportTo(archive), { success: true, path: archive, fileCount: 28 });
  const data = (await readExport(archive)) as Record<string, unknown>;
  assert.deepEqual(Object.keys(data), ['metadata', ...Object.keys(CONFIGURATION_SECTIONS)]);
  // Searches the whole text, so neither the player's address nor the venue display setting may
  // turn up in any section.
  assert.doesNotMatch(JSON.stringify(data), /player@example\.org|venue_display/);

  openTestDatabase();
  const roundsOver: unknown[] = [];
  on('round-changed', (over) => {
    roundsOver.push(over);
  });
  assert.equal((await importFrom(archive)).success, true);
  // The list must hold exactly one entry: an import announces a single change of round, however
  // many tables it replaces.
  assert.deepEqual(roundsOver, ['new-round']);
  for (const [table, received] of Object.entries(contents(tables))) {
    // What was sent, with the values of NOT_CARRIED laid over each row: a card sent as issued, for
    // instance, is expected with issued 0.
    const expected = sent[table]?.map((values) => ({ ...values, ...NOT_CARRIED[table] }));
    // Tables whose entry lists an id get new ids on import, so the id is blanked here too. The key
    // stays, set to undefined, because strict comparison tells a missing key from an undefined
    // one.
    const compared = received.map((values) =>
      'id' in (NOT_CARRIED[table] ?? {}) ? { ...values, id: undefined } : values,
    );
    assert.deepEqual(compared, expected, table);
  }
});

test('card themes travel with their pictures and marks, and join those of the other computer', async () => {
  fillEveryTable();
  const theme = duplicate(undefined, 'House look');
  theme.print.logo.image = 'logo';
  stagePrintImage(theme.id, 'logo', pngOf(20, 10));
  // The picture was only staged until now; naming its slot in pendingImages makes it part of the
  // saved theme.
  savePrint({ theme, pendingImages: ['logo'] });
  setDefaultPrint(theme.id);
  assert.ok((await exportTo(archive)).success);

  openTestDatabase();
  duplicate(undefined, 'Kept here');
  const answer = await importFrom(archive);
  // A failed import would give false here, which the comparison reports as a mismatch.
  assert.deepEqual(answer.success && answer.cardThemes, { added: 1, updated: 0, alreadyHere: 0, dropped: [] });
  const { themes, defaultThemeId } = list();
  assert.deepEqual(
    themes.map(({ name }) => name),
    ['Tavelo Classic', 'House look', 'Kept here'],
  );
  // The theme keeps its id across computers, and the default mark points at it by that id.
  assert.equal(defaultThemeId, theme.id);
  assert.deepEqual(themeImages(theme.id).logo?.data, pngOf(20, 10));
});

test('songs are tied to the files of this computer, and the host is told what to copy', async () => {
  fillEveryTable();
  const drum = put('drum.mp3');
  run('UPDATE sound_effects SET filename = ?', drum);
  await exportTo(archive);
  openTestDatabase();
  // With no folder chosen here, the import takes over the one that the file names, so the songs
  // are looked for there.
  chooseLibrary(null);
  run("UPDATE general_settings SET demo_night_dismissed = 1, venue_display = 'projector'");
  // Lies in a subfolder, so the import has to find the song by its file name and record the folder
  // anew.
  put('Eighties/song.mp4');

  const host = hostWho(archive);
  let answer: ImportAnswer | undefined;
  // Wrapped so that readingsThatHold can run the import itself and watch it; the answer leaves
  // through the outer variable.
  const importing = async () => {
    answer = await importConfiguration(host);
  };
  assert.deepEqual(await readingsThatHold(importing), [], 'a slow drive holds up nobody');
  assert.ok(answer?.success);
  assert.equal(row<{ folder: string }>("SELECT folder FROM videos WHERE id = 'song'")?.folder, 'Eighties');
  assert.ok(!answer.missingFiles.includes('song.mp4') && !answer.missingFiles.includes('demo.mp4'));
  assert.ok(!answer.missingFiles.includes(drum), 'its path is a full one');
  assert.ok(answer.missingFiles.includes('other.mp4'));
  assert.deepEqual(
    host.boxes.map(({ title }) => title),
    ['Import System Data', 'Missing Files'],
  );
  const report = readdirSync(testFolder).findLast((name) => name.startsWith('missing-files-')) ?? '';
  // Ties the number in the heading to the answer and expects a dash before every file listed. The
  // dot does not match a line break, so each repetition stands for one line.
  assert.match(
    readFileSync(join(testFolder, report), 'utf8'),
    new RegExp(
      `Missing Files \\(${answer.missingFiles.length}\\):\n(- .*\n)+\n\nChecked Locations:\n- Main Video Library: ${library}\n`,
    ),
  );
  // Both settings belong to this computer, so the values set before the import must outlast it.
  assert.deepEqual(row('SELECT demo_night_dismissed, venue_display FROM general_settings'), {
    demo_night_dismissed: 1,
    venue_display: 'projector',
  });
});

test('a media library folder of another computer leaves this one its own', async () => {
  // Called from within the change, after fillEveryTable has run, so it starts from a complete
  // settings row and swaps only the folder.
  const settings = (folder: unknown) => ({
    ...row<object>('SELECT * FROM general_settings'),
    file_library_directory: folder,
  });
  const path = await changedFile((data) => ({ ...data, general_settings: settings('/Volumes/Other laptop') }));
  const folderNow = () =>
    row<{ folder: string }>('SELECT file_library_directory AS folder FROM general_settings')?.folder;
  chooseLibrary(library);
  assert.equal((await importFrom(path)).success, true);
  assert.equal(folderNow(), library);
  chooseLibrary(null);
  assert.equal((await importFrom(path)).success, true);
  assert.equal(folderNow(), '/Volumes/Other laptop', 'its drive may be connected later');
});

test("a file makes a picture of this laptop the logo on players' phones only by the host's word", async () => {
  const logo = () => row<{ file: string | null }>('SELECT logo_image_file AS file FROM card_generation_settings')?.file;
  const secret = join(testFolder, 'private.png');
  // This picture lies outside the media library, which is what makes the import ask about it.
  writeFileSync(secret, pngOf(2, 2));
  const naming = (file: string) =>
    changedFile((data) => {
      data.card_generation_settings = { ...(data.card_generation_settings as Row), logo_image_file: file };
    });
  const file = await naming(secret);
  // Pressing 0 allows the logo and 1 declines it. The result holds the detail of each Card Logo
  // box, so an empty list means that the host was not asked.
  const importAs = async (path: string, press: number) => {
    const host = hostWho(path, { 'Card Logo': press });
    assert.ok((await importConfiguration(host)).success);
    return host.boxes.filter(({ title }) => title === 'Card Logo').map(({ detail }) => detail);
  };
  // The elements are evaluated from left to right, so logo() is read after the import has ended:
  // the host was asked, said no, and no logo was set.
  assert.deepEqual([await importAs(file, 1), logo()], [[secret], null]);
  assert.deepEqual([await importAs(file, 0), logo()], [[secret], secret]);
  assert.deepEqual([await importAs(file, 1), logo()], [[], secret], 'it is the logo already');

  const path = put('logo.png');
  openTestDatabase();
  chooseLibrary(library);
  assert.deepEqual([await importAs(await naming(path), 1), logo()], [[], path], 'it lies among the songs');
});

test("an older version's file empties what it does not know, and a newer one's asks first", async () => {
  // Leaves out two sections, claims version 99.0 and gives three venues bad codes: 1 and 2 share
  // ABCDEFGH, and the code of 3 is too short.
  const path = await changedFile(({ game_history, card_themes, ...data }) => ({
    ...data,
    metadata: { requiredFiles: [], appVersion: '99.0' },
    venues: [1, 2, 3].map((id) => ({
      ...(data.venues as Row[])[0],
      id: `${id}`,
      code: id === 3 ? 'short' : 'ABCDEFGH',
    })),
  }));
  assert.deepEqual(await importFrom(path, { 'Version Mismatch': 1 }), {
    success: false,
    canceled: true,
    reason: 'version-mismatch',
  });
  const answer = await importFrom(path);
  assert.ok(answer.success);
  // A missing history is reported by name, while missing themes are no gap and only give null.
  assert.deepEqual([answer.missingTables, answer.missingFiles, answer.cardThemes], [['game_history'], [], null]);
  assert.deepEqual(rows('SELECT * FROM game_history'), []);
  const codes = rows<{ code: string }>('SELECT code FROM venues').map(({ code }) => code);
  assert.equal(codes[0], 'ABCDEFGH');
  // The first venue keeps its code; the duplicate and the short one must have been given new ones,
  // for three different codes of eight characters.
  assert.equal(new Set(codes).size, 3);
  assert.ok(codes.every((code) => code.length === 8));
});

/**
 * Each change spoils one thing in an otherwise full export, paired with the reason expected. Some
 * are refused for their shape, others only by a constraint of the database, when rows are already
 * being written, so those also prove that the import is undone as a whole. The value 1e17 fits a
 * 64-bit column but exceeds 2^53 - 1, the end of JavaScript's exact whole numbers. The 250,001
 * zeros are no valid rows either, so their message shows that size is judged first.
 */
const DAMAGED: readonly [why: RegExp, change: (data: Record<string, unknown>) => unknown][] = [
  [/^This file is not a Tavelo Bingo configuration export\./, (data) => [data]],
  [/^This file is not a Tavelo Bingo configuration export\./, (data) => ({ ...data, playlist: { name: 'One' } })],
  [/^This file is not a Tavelo Bingo configuration export\./, ({ display_settings, ...rest }) => rest],
  [/^Export section "wins" is corrupt \(expected a list\)\./, (data) => ({ ...data, wins: { 0: {} } })],
  [/^Export section "cards" is corrupt \(expected a list\)\./, (data) => ({ ...data, cards: ['text'] })],
  [/^The card themes in this file are damaged\.$/, (data) => ({ ...data, card_themes: { themes: {} } })],
  [/^Venue day must be 0-6/, (data) => ({ ...data, venues: [{ name: 'Bar', day_of_week: 7 }] })],
  [/FOREIGN KEY/, (data) => ({ ...data, videos: [] })],
  [
    /too large/,
    (data) => ({ ...data, preEventPromos: [{ id: 1, name: 1, filePath: 1, autoPlay: 1e17, autoLoop: 0 }] }),
  ],
  [/^This file is too large to import\.$/, (data) => ({ ...data, tags: new Array(250_001).fill(0) })],
  [/NOT NULL/, (data) => ({ ...data, videos: [{ id: 'song' }] })],
  [
    /UNIQUE/,
    (data) => ({
      ...data,
      tags: [
        { id: 'twice', name: 'A' },
        { id: 'twice', name: 'B' },
      ],
    }),
  ],
];

test('a damaged or foreign file changes nothing and says why', async () => {
  for (const [why, change] of DAMAGED) {
    const path = await changedFile(change);
    // Taken after changedFile, which fills the tables itself; an earlier snapshot would differ for
    // that reason alone.
    const before = contents();
    const answer = await importFrom(path);
    // A success is turned into a word that none of the patterns match, so a file imported by
    // mistake fails here.
    assert.match(answer.success ? 'imported' : (answer.error ?? ''), why);
    assert.deepEqual(contents(), before, String(why));
  }
});

test('an import waits for songs that are being added and for the end of a round', async (context) => {
  await changedFile(() => undefined);
  const busy = /^Songs are still being added\./;
  const [first, second] = [put('first.mp4'), put('second.mp4')];
  const page = { closed: false, deliver: () => {} };

  // Left unawaited so that the import meets songs still being added; it is awaited further down,
  // before the next case begins.
  let adding = addMedia([first], page);
  const refused = await importFrom(archive);
  assert.match(refused.success ? '' : (refused.error ?? ''), busy);
  await adding;

  const host = hostWho(archive);
  const refusedLate = await importConfiguration({
    ...host,
    // Starts adding a song while the question is open and then agrees. A check made only before
    // the dialog would miss it, so the import has to look again after the answer.
    ask: async () => {
      adding = addMedia([second], page);
      return 0;
    },
  });
  assert.match(refusedLate.success ? '' : (refusedLate.error ?? ''), busy);
  await adding;

  beginDigitalGame({ id: 'phones', code: 'ABCD', playlistId: 'playlist', playlistName: '' });
  const duringGame = await importFrom(archive);
  forgetDigitalGame();
  assert.match(duringGame.success ? '' : (duringGame.error ?? ''), /^A phone game is running\. Stop it first/);
  // Registered first, so the round is ended for later tests even if an assertion below fails.
  context.after(() => seeWhetherPlaying(() => false));
  seeWhetherPlaying(() => true);
  const duringRound = await importFrom(archive);
  assert.match(duringRound.success ? '' : (duringRound.error ?? ''), /^A round has begun.* then import\.$/);
});

test('a cancelled or failed export leaves the earlier file as it was', async () => {
  writeFileSync(archive, 'the earlier export');
  assert.deepEqual(await exportConfiguration(hostWho(null)), { success: false, canceled: true });
  const into = join(testFolder, 'no folder', 'set-up.zip');
  const answer = await exportTo(into);
  // The message must end with the name that the host chose; the name of a temporary file would not
  // match.
  assert.match(answer.success ? '' : (answer.error ?? ''), /^no such file or directory: .*set-up\.zip$/);
  assert.equal(readFileSync(archive, 'utf8'), 'the earlier export');
});
