/*
 * Checks when replacing a deck asks the host first, and that a refusal leaves the old cards alone.
 * The clock is mocked and moves only when `later` is called, because whether a print belongs to
 * the present deck depends on which came later. `generate` plays the host: it records the boxes
 * shown, presses a button and compares the first card before and after.
 */
import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import { formatDisplayDate } from '../../lib/common/display-date.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { row, run } from '../database/index.ts';
import { duplicatePlaylist } from '../library/copy-playlist.ts';
import { notePdfExport } from '../library/index.ts';
import type { MessageBox } from '../shell/index.ts';
import { replaceDeck } from './replace-deck.ts';

/** No host does two things in one millisecond. */
const later = () => mock.timers.tick(1000);
// Only `Date` is replaced, so timers and promises run as usual.
mock.timers.enable({ apis: ['Date'], now: Date.now() });

beforeEach(() => {
  openTestDatabase();
  run("INSERT INTO playlists (id, name) VALUES ('party', 'Party')");
  // Sixteen songs are just enough for a 4×4 card without a free square; the last test relies on
  // this by taking one away.
  for (let i = 0; i < 16; i += 1) {
    run('INSERT INTO videos (id, filename, title, artist) VALUES (?1, ?1, ?1, ?2)', `song ${i}`, `artist ${i}`);
    run("INSERT INTO playlist_videos (id, playlistId, videoId) VALUES (?1, 'party', ?1)", `song ${i}`);
  }
});

/**
 * The id of card 1 stands for the whole deck: it changes when the deck is dealt anew, and is
 * undefined while there is none.
 */
const firstCard = (playlistId: string) =>
  row<{ id: string }>('SELECT id FROM cards WHERE playlistId = ? AND cardNumber = 1', playlistId)?.id;

/** Generates for a host who presses Enter in every box, or else the button named. Answers whether the deck is new, and the boxes. */
const generate = async (press?: string, playlistId = 'party', gridSize = 4) => {
  // Moves on before dealing, so that the new deck is dated after any print noted earlier in the
  // test.
  later();
  const boxes: string[] = [];
  const before = firstCard(playlistId);
  const ask = async ({ message, buttons, defaultId = 0, cancelId }: MessageBox) => {
    boxes.push(message);
    // Enter must mean the same as cancelling, so that a hasty key press cannot cost the host their
    // printed cards.
    assert.equal(defaultId, cancelId);
    return press ? buttons.indexOf(press) : defaultId;
  };
  const { success } = await replaceDeck(ask, { playlistId, gridSize });
  // The answer has to match the database: new cards on success, the very same ones otherwise.
  assert.equal(firstCard(playlistId) !== before, success);
  return { success, boxes };
};

test('cards that were printed are replaced only when the host says so', async () => {
  // The first call finds no deck and the second finds one that was never printed; neither is worth
  // a question.
  assert.deepEqual(await generate(), { success: true, boxes: [] });
  assert.deepEqual(await generate(), { success: true, boxes: [] });

  const printed = new Date().toISOString();
  notePdfExport('party', printed);
  const question = `These cards were printed on ${formatDisplayDate(printed)}`;
  assert.deepEqual(await generate(), { success: false, boxes: [question] });
  assert.deepEqual(await generate('Replace Cards'), { success: true, boxes: [question] });
});

test('a print of the deck before, or of the playlist that was copied, is no reason to ask', async () => {
  await generate();
  notePdfExport('party', new Date().toISOString());
  later();
  assert.ok(duplicatePlaylist({ id: 'party', newName: 'Copy' }).success);
  const copy = row<{ id: string }>("SELECT id FROM playlists WHERE name = 'Copy'")?.id ?? '';
  // The copy is made after the print was noted, yet its cards were not the ones printed.
  assert.deepEqual(await generate(undefined, copy), { success: true, boxes: [] });
  // The printed deck still asks once. Its replacement is newer than the print, so the next call
  // goes through without a box.
  assert.equal((await generate('Replace Cards')).boxes.length, 1);
  assert.deepEqual(await generate(), { success: true, boxes: [] });
});

test('songs that nobody could tell apart are named first, as the cards will show them', async () => {
  // Two songs now share a title but keep their artists: alike as `Title Only`, but told apart as
  // `artist 1 - Halo` and `artist 2 - Halo`.
  run("UPDATE videos SET title = 'Halo' WHERE id IN ('song 1', 'song 2')");
  run("UPDATE card_generation_settings SET display_option = 'Title Only'");
  const question = 'Some songs read the same on the cards';
  assert.deepEqual(await generate(), { success: false, boxes: [question] });
  assert.deepEqual(await generate('Generate Anyway'), { success: true, boxes: [question] });
  run("UPDATE card_generation_settings SET display_option = 'Artist - Title'");
  assert.deepEqual(await generate(), { success: true, boxes: [] });
  // Cards of 3×3 are for phones, which show the title alone.
  assert.deepEqual(await generate('Generate Anyway', 'party', 3), { success: true, boxes: [question] });
  // Too few songs are told at once.
  run("DELETE FROM playlist_videos WHERE videoId = 'song 3'");
  // A print date later than the mocked clock would normally raise the question. No box appears,
  // because fifteen songs cannot fill sixteen squares and the plan fails before anything is asked.
  notePdfExport('party', '2100');
  assert.deepEqual(await generate(), { success: false, boxes: [] });
});
