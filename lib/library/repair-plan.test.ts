/*
 * Plans repairs for songs whose files are missing from a real temporary library, emptied before
 * each test. The files are empty, because matching goes by name and folder alone. Together the
 * tests follow a song through the stages of a plan: its own path, the same name elsewhere, then a
 * close name, with files already claimed left out at each search.
 */
import assert from 'node:assert/strict';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { after, beforeEach, test } from 'node:test';
import { findMoved, planRepair } from './repair-plan.ts';

const library = mkdtempSync(join(tmpdir(), 'repair-plan-'));
after(() => rmSync(library, { recursive: true }));
beforeEach(() => {
  rmSync(library, { recursive: true });
  mkdirSync(library);
});

const put = (...paths: string[]) => {
  for (const path of paths) {
    mkdirSync(dirname(join(library, path)), { recursive: true });
    writeFileSync(join(library, path), '');
  }
};
/**
 * The id is the song's path, so a loose song's id starts with a slash and the expectations below
 * can be read as paths.
 */
const song = (filename: string, folder = '') => ({
  id: `${folder}/${filename}`,
  title: '',
  artist: null,
  filename,
  folder,
});
const places = (entries: { id: string; suggestion: string | null; suggestionFolder?: string }[]) =>
  entries.map(({ id, suggestion, suggestionFolder }) => [id, suggestionFolder, suggestion]);

test('a library sorted into folders is found again whole, however many songs moved', () => {
  // 150 is above the limit of 100 for close names, but songs found under their own name do not
  // count towards it, so the plan is not systemic.
  const songs = Array.from({ length: 150 }, (_, index) => song(`Band - Song ${index}.mp4`));
  put(...songs.map(({ filename }) => `Friday/${filename.toUpperCase()}`));
  const plan = planRepair({ songs, library });
  assert.equal(plan.healed.length, 150);
  assert.deepEqual(
    plan.healed.map(({ newFolder, newFilename }) => `${newFolder}/${newFilename}`),
    songs.map(({ filename }) => `Friday/${filename.toUpperCase()}`),
  );
  assert.deepEqual([plan.confirm, plan.missing, plan.systemic], [[], [], false]);
  assert.deepEqual(findMoved(songs, library), plan.healed);
});

test('one file backs one song', () => {
  put('Kept/Healthy.mp4', 'Else/Twice.mp4', 'Band - Song (1).mp4');
  const songs = [
    song('Healthy.mp4', 'Kept'),
    song('healthy.mp4', 'Gone'),
    song('Twice.mp4', 'A'),
    song('Twice.mp4', 'B'),
    song('Band - Song.mp4'),
    song('Band - Song.mp4', 'B'),
  ];
  const { healed, confirm, missing } = planRepair({ songs, library });
  // The healthy song claims its file first, so its namesake in Gone gets nothing. Twice.mp4 goes
  // to the song listed first, and so does the close name "Band - Song (1).mp4". Moved files come
  // before renamed ones.
  assert.deepEqual(places(healed), [
    ['A/Twice.mp4', 'Else', 'Twice.mp4'],
    ['/Band - Song.mp4', '', 'Band - Song (1).mp4'],
  ]);
  assert.deepEqual(confirm, []);
  assert.deepEqual(
    missing.map(({ id }) => id),
    ['Gone/healthy.mp4', 'B/Twice.mp4', 'B/Band - Song.mp4'],
  );
});

test('close names are looked for only where songs lie; the same name anywhere', () => {
  // "Songs" counts as a place where songs lie because here.mp4 points at it. No song points at
  // "Strange", so only the same name, Old.mp4, is taken from there.
  put('Songs/here.mp4', 'Strange/Band - Song (1).mp4', 'Strange/Old.mp4', 'Songs/Bend - Other Song.mp4');
  const songs = [song('here.mp4', 'Songs'), song('Band - Song.mp4'), song('old.mp4'), song('Band - Other Song.mp4')];
  const plan = planRepair({ songs, library });
  assert.deepEqual(places(plan.healed), [['/old.mp4', 'Strange', 'Old.mp4']]);
  assert.deepEqual(places(plan.confirm), [['/Band - Other Song.mp4', 'Songs', 'Bend - Other Song.mp4']]);
  assert.deepEqual(places(plan.missing), [['/Band - Song.mp4', '', null]]);
});

test('a hundred renamed songs are matched, one more means a wrong folder', () => {
  const songs = Array.from({ length: 101 }, (_, index) => song(`Band - Song no. ${index + 100}x.mp4`));
  put(...songs.map(({ filename }) => filename.replace('.mp4', ' (1).mp4')));
  // Leaving out the first song gives exactly 100 unmatched ones, which is still within the limit.
  const wanted = songs.slice(1).map(({ id }) => id);
  assert.equal(planRepair({ songs, library, wanted }).healed.length, 100);
  const systemic = planRepair({ songs, library });
  assert.equal(systemic.systemic, true);
  assert.deepEqual([systemic.healed.length, systemic.missing.length], [0, 101]);
  // Past the limit no close name is even tried, so the entry has no suggestion and no
  // suggestionFolder.
  assert.deepEqual(systemic.missing[0], { ...songs[0], suggestion: null, score: 0, reason: null });
});

test('a check of some songs still leaves every other its file, and tells how far it is', () => {
  put('Band - Song (1).mp4');
  const songs = [song('Band - Song (1).mp4'), song('Band - Song.mp4'), song('Lost.mp4')];
  const told: number[] = [];
  const plan = planRepair({ songs, library, wanted: ['/Band - Song.mp4'] }, ({ current }) => told.push(current));
  // The file belongs to the first song, which is healthy though not wanted: every song is checked
  // before the plan narrows to the wanted ones. Lost.mp4 is missing too, but was not asked about.
  assert.deepEqual(places(plan.missing), [['/Band - Song.mp4', '', null]]);
  // Progress is told at every tenth song, starting with the first, and at the last, so the second
  // of three passes in silence.
  assert.deepEqual(told, [1, 3]);
});
