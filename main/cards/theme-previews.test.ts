/*
 * Checks the previews of the theme editors against a real database: which playlists are offered,
 * which cards are shown, and which bytes travel beside the page. Decks are written straight into
 * the tables with outdated song texts, so that a title taken from the card instead of the song
 * would be noticed. The second test renders the same theme repeatedly and passes back the names it
 * received, as a page would.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { run } from '../database/index.ts';
import { classicCopy } from '../themes/index.ts';
import { previewPhoneCard, previewPlaylists, renderThemePreview } from './theme-previews.ts';

beforeEach(openTestDatabase);

/**
 * The stored grid is four lines of four whatever `size` says, since the grid type is read from the
 * playlist and not from the card. The second square of each line is free.
 */
const addDeck = (id: string, size: number | null, freeSquare = 0) => {
  run('INSERT INTO playlists (id, name, grid_size, has_free_space) VALUES (?, ?, ?, ?)', id, id, size, freeSquare);
  const song = { id: 'song', title: 'Old title', artist: 'Artist' };
  const line = [song, { id: '__free__', title: '★', artist: '' }, song, song];
  const grid = [line, line, line, line];
  run('INSERT INTO cards (id, playlistId, grid, cardNumber) VALUES (?, ?, ?, 7)', id, id, JSON.stringify(grid));
};

test('a preview shows the playlist’s own cards with the songs’ wording of today, and samples without any', async () => {
  // Differs from the title stored in the cards, and contains markup, so one text proves both that
  // it is current and that it is escaped.
  run("INSERT INTO videos (id, filename, title, artist) VALUES ('song', 'a.mp4', 'New <title>', 'Artist')");
  addDeck('phones only', 3);
  addDeck('Friday', 4);
  addDeck('any', null);
  addDeck('starred', 5, 1);
  // `phones only` is missing because 3×3 is not printed, and a playlist without a size counts as
  // 4×4. `any` before `Friday` shows that capitals do not affect the order.
  assert.deepEqual(
    previewPlaylists().map(({ id, gridType, cardCount }) => [id, gridType, cardCount]),
    [
      ['any', '4x4', 1],
      ['Friday', '4x4', 1],
      ['starred', '5x5-free', 1],
    ],
  );
  const own = await renderThemePreview({ theme: classicCopy(), playlistId: 'Friday', nonce: 'of-the-page' });
  assert.ok(own.success);
  assert.deepEqual([own.ownCards, own.gridType], [true, '4x4']);
  assert.match(own.html, /New &lt;title&gt;/);
  assert.match(own.html, /<script nonce="of-the-page">/);
  // This playlist has a card, but none for paper, so samples appear in the grid that was asked
  // for.
  const samples = await renderThemePreview({ theme: classicCopy(), playlistId: 'phones only', gridType: '5x5' });
  assert.ok(samples.success);
  assert.deepEqual([samples.ownCards, samples.gridType], [false, '5x5']);

  const phoneCard = previewPhoneCard('Friday');
  assert.equal(phoneCard?.gridType, '4x4');
  assert.deepEqual(phoneCard?.card[3]?.slice(0, 2), [
    { title: 'New <title>', free: false },
    { title: '★', free: true },
  ]);
  assert.equal(previewPhoneCard('phones only'), null);
});

test('a preview names its fonts and pictures, and sends those that the page does not hold yet', async () => {
  // The new id matters: under the classic id the standard free-space picture would be a fourth
  // part.
  const theme = { ...classicCopy(), id: 'gold' };
  theme.print.logo.image = 'logo';
  run("INSERT INTO card_themes (id, name, json, created_at, updated_at) VALUES ('gold', 'Gold', '{}', 1, 1)");
  const preview = async (logo: string, held: readonly string[] = []) => {
    run(
      "INSERT OR REPLACE INTO card_theme_images (theme_id, slot, mime, data) VALUES ('gold', 'logo', 'image/png', ?)",
      Buffer.from(logo),
    );
    const answer = await renderThemePreview({ theme, held });
    assert.ok(answer.success);
    return answer;
  };
  const first = await preview('one');
  const held = Object.keys(first.parts);
  assert.equal(held.length, 3, 'two fonts and the logo');
  for (const name of held) assert.match(first.html, new RegExp(`data:[a-z]+/[a-z]+;base64,${name}\\b`));

  // The logo was written to the table again, but equal bytes get an equal name, so nothing is sent
  // twice.
  assert.deepEqual((await preview('one', held)).parts, {});
  const changed = await preview('two', held);
  // The fonts are still held under their old names, which leaves the new logo alone to be sent.
  assert.deepEqual(
    Object.values(changed.parts).map((bytes) => Buffer.from(bytes).toString()),
    ['two'],
  );
});
