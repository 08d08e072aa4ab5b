/*
 * Exports a small deck and checks the answer, the file, the boxes shown and the rows left behind.
 * `addDeck` fills a database opened anew for each test, and `hostWho` plays the person at the
 * dialogs, with a print window that gives a fixed report and fixed bytes unless a test brings its
 * own. The last test prints with a real browser. The tests share one folder and one target file,
 * so they have to run one after another.
 */
import assert from 'node:assert/strict';
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, beforeEach, test } from 'node:test';
import { setTimeout as delay } from 'node:timers/promises';
import type { CardPdfRenderer } from '../../lib/cards/card-print.ts';
import { charsInPdf } from '../../lib/cards/checks/pdf-text-chars.ts';
import type { PrintWindow } from '../../lib/cards/html/print-window.ts';
import type { PdfStage } from '../../lib/common/cards/pdf.ts';
import type { CardPageReport } from '../../lib/vendor/card-page/index.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { row, run } from '../database/index.ts';
import type { MessageBox } from '../shell/index.ts';
import { openPrintBrowser } from '../shell/print-browser.ts';
import { createPdf } from './create-pdf.ts';
import type { ExportHost } from './export-host.ts';
import { generateCardsForPlaylist } from './generate.ts';
import { playlistsWithCards } from './playlists.ts';
import { cardSettings } from './settings.ts';

const folder = mkdtempSync(join(tmpdir(), 'tavelo-pdf-test-'));
after(() => rmSync(folder, { recursive: true }));
const target = join(folder, 'cards.pdf');
const webp = join(folder, 'logo.webp');

/**
 * Titles given here go to the first songs; the others are named by position, such as 'Title 2'.
 * Sixteen songs are as many as a 4×4 card has squares.
 */
const addDeck = (...titles: string[]) => {
  run("INSERT INTO playlists (id, name) VALUES ('party', 'AC/DC night')");
  for (let i = 0; i < 16; i += 1) {
    const id = `song-${i}`;
    run(
      'INSERT INTO videos (id, filename, title, artist) VALUES (?, ?, ?, ?)',
      id,
      `${id}.mp4`,
      titles[i] ?? `Title ${i}`,
      'Artist',
    );
    run('INSERT INTO playlist_videos (id, playlistId, videoId) VALUES (?, ?, ?)', `in-${i}`, 'party', id);
  }
  // Called for its effect, as the answer is dropped: the UPDATE below needs a row and would change
  // nothing, without an error, if there were none.
  cardSettings();
  run('UPDATE card_generation_settings SET number_of_cards = 3');
  assert.deepEqual(generateCardsForPlaylist('party', 4), { success: true });
};

beforeEach(() => {
  openTestDatabase();
  // A known text shows later whether the export was overwritten. The logo is written again because
  // one test deletes it.
  writeFileSync(target, 'the last export');
  writeFileSync(webp, 'RIFF');
});

/**
 * Reports no trouble except what `report` names. The few bytes of PDF are enough to tell a new
 * file from the old one.
 */
const windowThatReports = (report: Partial<CardPageReport>): PrintWindow => ({
  load: async () => {},
  call: async () => ({ failedImages: [], overflowed: [], ...report }),
  pdf: async function* () {
    yield Buffer.from('%PDF new');
  },
  close: async () => {},
});

/** A host who presses the buttons named, one a box, and keeps what was shown. */
const hostWho = (presses: string[], changes: Partial<ExportHost> = {}) => {
  const boxes: string[] = [];
  const stages: (PdfStage | null)[] = [];
  const proposed: (string | undefined)[] = [];
  const host: ExportHost = {
    ask: async ({ message, buttons }: MessageBox) => {
      // Recorded before the press is looked up, so that an unexpected box shows in `boxes` too.
      boxes.push(message);
      // Presses are used up in order. With none left, '' matches no button and the assertion
      // fails, so `hostWho([])` means that no box may appear.
      const pressed = buttons.indexOf(presses.shift() ?? '');
      assert.notEqual(pressed, -1, `"${message}" offers ${buttons}`);
      return pressed;
    },
    chooseSaveFile: async ({ defaultPath }) => {
      proposed.push(defaultPath);
      return target;
    },
    openPrintWindow: async () => windowThatReports({}),
    showStage: (stage) => stages.push(stage),
    ...changes,
  };
  return { host, boxes, stages, proposed };
};

/** The core logs what went wrong; here that is expected. */
const quietly = async <Result>(work: () => Promise<Result>): Promise<Result> => {
  const { error } = console;
  console.error = () => {};
  try {
    // The await matters: returning the bare promise would put `console.error` back while the work
    // still runs.
    return await work();
  } finally {
    console.error = error;
  }
};

const exported = () => row<{ at: string | null }>('SELECT pdfExportedAt AS at FROM playlists')?.at;
const keepsTheLastExport = () => {
  assert.equal(readFileSync(target, 'utf8'), 'the last export');
  // A half-written file left beside the target would count as a change.
  assert.deepEqual(readdirSync(folder).sort(), ['cards.pdf', 'logo.webp']);
  assert.equal(exported(), null);
};

test('a deck lands in the chosen file, is stamped, and brings its warnings', async () => {
  addDeck();
  const { host, boxes, stages, proposed } = hostWho([], {
    openPrintWindow: async () => windowThatReports({ missingFonts: ['Lobster'] }),
  });
  const answer = await createPdf(host, 'html', 'party');
  const warning = 'Font "Lobster" is not installed on this computer, so the standard card font was used instead';
  assert.deepEqual(answer, { success: true, warnings: [warning] });
  assert.equal(readFileSync(target, 'utf8'), '%PDF new');
  // The slash in 'AC/DC night' would split the path, so the proposed name has a space there. The
  // missing font brings a warning but no box.
  assert.deepEqual(
    { boxes, stages, proposed },
    { boxes: [], stages: ['printing', null], proposed: ['AC DC night.pdf'] },
  );
  assert.ok(exported());
});

test('a song edited while its deck prints is not on the paper', async () => {
  addDeck();
  // Edits the song while the save dialog is open, when the deck has already been read. The short
  // delay puts `updatedAt` in a later millisecond than the reading.
  const editSong = async () => {
    await delay(2);
    run("UPDATE videos SET title = 'Corrected', updatedAt = ? WHERE id = 'song-3'", new Date().toISOString());
    return target;
  };
  const { host } = hostWho([], { chooseSaveFile: editSong });
  assert.deepEqual(await createPdf(host, 'html', 'party'), { success: true });
  // The edit counts as newer than the export although the file is finished after it, so the stamp
  // cannot be the time of finishing.
  assert.equal(playlistsWithCards()[0]?.songsEditedSinceCards, 1);
  assert.deepEqual(await createPdf(hostWho([]).host, 'html', 'party'), { success: true });
  assert.equal(playlistsWithCards()[0]?.songsEditedSinceCards, 0);
});

test('nothing to print is refused without a box', async () => {
  const { host } = hostWho([]);
  const messageOf = async () => {
    const answer = await createPdf(host, 'html', 'party');
    return answer.success ? undefined : answer.message;
  };
  assert.equal(await messageOf(), 'Playlist not found.');
  addDeck();
  run('DELETE FROM cards');
  assert.equal(await messageOf(), 'No cards generated for this playlist.');
  // The deck still has no cards, yet the answer is about the grid: its size is checked first.
  run('UPDATE playlists SET grid_size = 3');
  assert.match((await messageOf()) ?? '', /^3×3 grids are digital-only/);
});

test('a deck that is older than its playlist is printed, dealt anew or left, as the host says', async () => {
  addDeck();
  run("INSERT INTO videos (id, filename, title) VALUES ('new', 'new.mp4', 'New song')");
  const swapSong = (from: string, to: string) => {
    run('UPDATE playlist_videos SET videoId = ? WHERE videoId = ?', to, from);
    run('UPDATE playlists SET cardsUpdated = 0');
  };
  // Counts cards, not squares. With its quotes, '"new"' matches a whole JSON string and no part of
  // a longer one.
  const onCards = (id: string) =>
    row<{ count: number }>('SELECT count(*) AS count FROM cards WHERE instr(grid, ?)', id);
  const question = ['The playlist has changed since these cards were generated'];
  const print = async (press: string) => {
    const { host, boxes } = hostWho([press]);
    const { success } = await createPdf(host, 'html', 'party');
    return { success, boxes };
  };

  swapSong('song-3', 'new');
  assert.deepEqual(await print('Cancel'), { success: false, boxes: question });
  keepsTheLastExport();
  assert.deepEqual(await print('Print Anyway'), { success: true, boxes: question });
  assert.deepEqual(onCards('"new"'), { count: 0 });
  // Printed before: the same box says so, and no second one asks.
  assert.deepEqual(await print('Generate New Cards'), { success: true, boxes: question });
  // Three cards with sixteen squares for sixteen songs: the new song is on each of them.
  assert.deepEqual(onCards('"new"'), { count: 3 });
  assert.deepEqual(await print(''), { success: true, boxes: [] });

  // Out and in again: the cards are marked as out of date, but the playlist holds the very songs
  // they show, so there is nothing to ask.
  swapSong('new', 'song-3');
  swapSong('song-3', 'new');
  assert.deepEqual(await print(''), { success: true, boxes: [] });
});

const setLogo = (path: string) => run('UPDATE card_generation_settings SET logo_image_file = ?', path);

test('a logo that the renderer cannot show is missing from the cards, if the host agrees', async () => {
  addDeck();
  const gone = join(folder, 'gone.png');
  // The direct drawing cannot show WebP, and a file that is gone troubles both renderers. The
  // print window is a fake, so the four bytes 'RIFF' do for a picture.
  const cases: [renderer: CardPdfRenderer, logo: string, asked: boolean][] = [
    ['html', webp, false],
    ['direct', webp, true],
    ['html', gone, true],
    ['direct', gone, true],
  ];
  for (const [renderer, logo, asked] of cases) {
    setLogo(logo);
    const { host, boxes } = hostWho(['Save Anyway']);
    assert.deepEqual(await createPdf(host, renderer, 'party'), { success: true }, `${renderer} ${logo}`);
    // Where nothing is asked the press stays unused, which the success alone would not tell.
    assert.deepEqual(boxes, asked ? ['The cards will print without a picture'] : []);
  }
  // The last round left the missing file as the logo, so there is a box to cancel.
  assert.deepEqual(await createPdf(hostWho(['Cancel']).host, 'html', 'party'), { success: false });

  setLogo(webp);
  // The logo is there for the check before the save dialog and gone after it. The question is no
  // longer asked by then, so a warning takes its place.
  const pullOutDrive = async () => {
    rmSync(webp);
    return target;
  };
  const { host } = hostWho([], { chooseSaveFile: pullOutDrive });
  const warnings = ['Logo image (could not be read)'];
  assert.deepEqual(await createPdf(host, 'html', 'party'), { success: true, warnings });
});

const failing: Partial<ExportHost> = { openPrintWindow: () => Promise.reject(new Error('no browser')) };

test('cards that cannot be printed are drawn if the host agrees', async () => {
  addDeck();
  const declined = hostWho(['Cancel'], failing);
  const reason = 'PDF could not be created:\n\nno browser';
  assert.deepEqual(await quietly(() => createPdf(declined.host, 'html', 'party')), {
    success: false,
    message: reason,
    shown: true,
  });
  keepsTheLastExport();

  const agreed = hostWho(['Use Older Renderer'], failing);
  assert.deepEqual(await quietly(() => createPdf(agreed.host, 'html', 'party')), { success: true });
  assert.deepEqual(agreed.boxes, ['The PDF could not be made']);
  // In latin1 each byte is one character, so the binary parts cannot upset the match, which spans
  // the file from its header to its end mark.
  assert.match(readFileSync(target, 'latin1'), /^%PDF-1.*%%EOF\s*$/s);

  // The direct drawing cannot show this logo, but there is one press to use: agreeing to the older
  // renderer must not bring a second box.
  setLogo(webp);
  const withoutLogo = hostWho(['Use Older Renderer'], failing);
  assert.deepEqual(await quietly(() => createPdf(withoutLogo.host, 'html', 'party')), { success: true });
});

test('a cancel, a full disk and a damaged card leave the last export as it was', async () => {
  addDeck();
  const tooLong = { openPrintWindow: async () => windowThatReports({ overflowed: ['A – B'] }) };
  const cancelled = hostWho(['Cancel'], tooLong);
  assert.deepEqual(await createPdf(cancelled.host, 'html', 'party'), { success: false });
  assert.deepEqual(cancelled.boxes, ['Some song names are too long for their square']);
  keepsTheLastExport();

  // Its folder does not exist, so the write fails, and both renderers have to tell it in the same
  // words.
  const nowhere = join(folder, 'gone', 'cards.pdf');
  for (const renderer of ['html', 'direct'] as const) {
    const unwritable = hostWho(['OK'], { chooseSaveFile: async () => nowhere });
    const message = `PDF could not be created:\n\nno such file or directory: ${nowhere}`;
    const answer = await quietly(() => createPdf(unwritable.host, renderer, 'party'));
    assert.deepEqual(answer, { success: false, message, shown: true });
    assert.deepEqual(unwritable.boxes, ['PDF generation failed']);
  }

  // Not JSON, so the third card cannot be read. The whole export is given up, rather than saved
  // with two cards.
  run("UPDATE cards SET grid = '[[' WHERE cardNumber = 3");
  const damaged = await quietly(() => createPdf(hostWho(['OK']).host, 'direct', 'party'));
  assert.match(JSON.stringify(damaged), /Card 3 is damaged/);
  keepsTheLastExport();
});

test('a box that cannot be shown leaves the message to the page', async () => {
  addDeck();
  run("UPDATE cards SET grid = '[['");
  // The failing box must not hide why the export failed: the answer keeps that message, and
  // `shown` is false because the host has not seen it.
  const { host } = hostWho([], { ask: () => Promise.reject(new Error('no window')) });
  const answer = await quietly(() => createPdf(host, 'direct', 'party'));
  assert.equal(!answer.success && answer.shown, false);
  assert.match(JSON.stringify(answer), /Card 1 is damaged/);
});

test('a character that no font has is told before the host chooses a file', async () => {
  // A private-use code point, for which the scan of the installed fonts is expected to find
  // nothing.
  addDeck('Private \u{10FFF0}');
  const { host, boxes, stages, proposed } = hostWho(['Cancel']);
  assert.deepEqual(await createPdf(host, 'html', 'party'), { success: false });
  assert.deepEqual(boxes, ['This computer has no font for some of the text']);
  // The font stage was opened and closed again, and the save dialog was not reached.
  assert.deepEqual([stages, proposed], [['fonts', null], []]);
});

test('a real print holds every text with its fonts, two cards to a sheet', async () => {
  addDeck('Ελληνικά <b>', 'Привет');
  const { host, boxes } = hostWho([], { openPrintWindow: openPrintBrowser });
  assert.deepEqual([await createPdf(host, 'html', 'party'), boxes], [{ success: true }, []]);
  const pdf = readFileSync(target);
  const text = pdf.toString('latin1');
  // Three cards at two to a sheet make two pages. The word boundary keeps '/Pages' out of the
  // count.
  assert.equal(text.match(/\/Type\s*\/Page\b/g)?.length, 2);
  // Six capitals and a plus sign mark an embedded subset of a font.
  assert.match(text, /\/FontName\s*\/[A-Z]{6}\+Arimo-Regular/);
  const printed = charsInPdf(pdf);
  // Finding '<' and '>' among the printed characters shows that a title is set as text and not
  // read as markup.
  assert.deepEqual(
    [...'Ελληνικά<b>Привет'].filter((character) => !printed.has(character)),
    [],
  );
});
