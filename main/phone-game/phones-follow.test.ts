/*
 * Changes settings, patterns, themes and songs as the host does and checks what reaches the phones
 * and the screens. Most checks compare the whole news of a phone, so a message too many fails them
 * as much as a missing one. News is read before a step whenever earlier messages would get in the
 * way.
 */
import assert from 'node:assert/strict';
import { mock, test } from 'node:test';
import { toldTo } from '../../test/support/desktop.ts';
import { arrive, host, playEveryTest, seat } from '../../test/support/phone-night.ts';
import { sentWith } from '../../test/support/socket-phones.ts';
import { run } from '../database/index.ts';
import { currentDigitalGame } from '../game/index.ts';
import { registerPlay } from '../play/index.ts';
import { registerWindows } from '../windows/index.ts';

registerWindows();
registerPlay();
playEveryTest();
const { ask, tell } = host;

test('phones follow the pattern and the rules that the host saves, and hear of nothing else', async () => {
  mock.method(console, 'error', () => {});
  const phone = await arrive();
  const mask = [[true, false, true]];
  run(`INSERT INTO custom_patterns (id, name, grid) VALUES ('corners', 'Corners', ?)`, JSON.stringify(mask));
  // A lone bracket is no valid JSON, so this pattern exists but its grid cannot be read.
  run(`INSERT INTO custom_patterns (id, name, grid) VALUES ('damaged', 'Damaged', '[')`);
  const custom = (custom_pattern_id: string) => ({ winning_pattern_type: 'custom', custom_pattern_id });
  // A custom pattern that does not exist is still sent as custom, without a mask, while one that
  // cannot be read falls back to horizontal.
  const patterns: [saved: object, heard: object][] = [
    [custom('corners'), { patternType: 'custom', mask, customId: 'corners' }],
    [custom('gone'), { patternType: 'custom', mask: null, customId: 'gone' }],
    [custom('damaged'), { patternType: 'horizontal' }],
    [{ winning_pattern_type: 'full', custom_pattern_id: null }, { patternType: 'full' }],
  ];
  for (const [saved, heard] of patterns) {
    await ask('update-game-settings', saved);
    assert.deepEqual(await phone.news(), [['update-pattern', heard]]);
  }

  // Neither value matters to phones, so they hear nothing. The broadcast window is told of every
  // save: four patterns and this one make five.
  await ask('update-game-settings', { display_game_name: 0, background_color: 'ff0000' });
  assert.deepEqual(await phone.news(), []);
  assert.equal(toldTo('digital-broadcast', 'game-settings-updated').length, patterns.length + 1);
  // These two do matter to phones. They come in a full settings message, which also carries the
  // pattern that the loop saved last.
  await ask('update-game-settings', { digital_auto_mark_delay_seconds: 5, review_link: 'https://x.example' });
  const [settings] = sentWith(await phone.news(), 'settings');
  assert.deepEqual(
    [settings.delaySeconds, settings.reviewLink, settings.patternType],
    [5, 'https://x.example', 'full'],
  );
});

test('a pattern that is drawn anew while it is in play reaches the room and the phones, and who called by the old one may call again', async () => {
  await ask('start-game-window');
  const phone = await arrive();
  const draft = { name: 'Corner', grid: [[true, false]], grid_size: 3 };
  const { id: customId } = (await ask('save-custom-pattern', draft)) as { id: string };
  await ask('update-game-settings', { winning_pattern_type: 'custom', custom_pattern_id: customId });
  await phone.news();

  // Somebody who is locked out after a call on the old drawing.
  currentDigitalGame?.lockedCallers?.add('sam');
  const grid = [[false, true]];
  // With its id the draft overwrites the pattern in play instead of adding one.
  await ask('save-custom-pattern', { ...draft, id: customId, grid });
  assert.deepEqual(await phone.news(), [['update-pattern', { patternType: 'custom', mask: grid, customId }]]);
  assert.equal(currentDigitalGame?.lockedCallers?.size, 0);
  const shown = { type: 'custom', customId };
  // Once for choosing the pattern and once for redrawing it. The room's screen gets only the id,
  // the phones get the mask.
  assert.deepEqual(toldTo('game-broadcast', 'update-pattern'), [shown, shown]);

  // Without an id this is saved as a new pattern, which is not in play, so the phones stay quiet.
  await ask('save-custom-pattern', draft);
  assert.deepEqual(await phone.news(), [], 'another pattern');
});

test('phones get the look of the starred theme', async () => {
  const phone = await arrive();
  run(
    `INSERT INTO card_themes (id, name, json, created_at, updated_at) VALUES ('night', 'Night', ?, 0, 0)`,
    JSON.stringify({ digital: { page: { bg: '#123456' } } }),
  );
  run(`INSERT OR REPLACE INTO card_theme_state (id, active_digital_id) VALUES (1, 'night')`);
  // The theme was written straight into the tables, so the phone has to ask for its settings to
  // see it.
  assert.equal(((await phone.ask('get-settings')) as { theme?: { page: { bg: string } } }).theme?.page.bg, '#123456');
});

test('a song that players mark for themselves reaches only pages that know how', async () => {
  const [old, page] = [await seat({ protocol: 1 }), await seat()];
  await tell('song-played', 'marked');
  await ask('update-game-settings', { digital_auto_mark: 0 });
  // Clears the first song and whatever the saved setting sent, so that the last check sees only
  // what follows.
  await old.news();
  const heard = ['song-played', 'marked', { autoMark: true }];
  assert.deepEqual((await page.news())[0], heard);
  await tell('song-played', 'by hand');
  // This song was first played while marking was automatic and keeps that when it is played again,
  // although the setting is off by now. So the old page hears it, but not the one marked by hand.
  await tell('song-played', 'marked');
  assert.deepEqual(await old.news(), [heard]);
  assert.deepEqual(await page.news(), [['song-played', 'by hand', { autoMark: false }], heard]);
});
