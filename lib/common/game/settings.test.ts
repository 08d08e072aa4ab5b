/*
 * Pins down how game settings are read before they are stored and when clip settings are refused.
 * The first test runs tables of given and stored values through `GAME_SETTING_READINGS`; the
 * second puts pairs of clip length and delay to `clipSettingsError`. The last gives
 * `clipSaveError` a stored row and a partial save, and looks only at the field that is blamed. The
 * tests share no state.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { clipSaveError, clipSeconds, clipSettingsError } from './clips.ts';
import { GAME_SETTING_READINGS } from './setting-values.ts';

test('settings are stored as one of the values they can have', () => {
  // In each pair the left value is what a page or file gives and the right one what is stored:
  // 1200 songs are cut to 999, while 2.5 falls back to 10.
  const cases: [keyof typeof GAME_SETTING_READINGS, [given: unknown, stored: unknown][]][] = [
    [
      'digital_auto_accept',
      [
        [1, 1],
        [0, 0],
        [2, 0],
        [null, 0],
      ],
    ],
    [
      'digital_auto_accept_until',
      [
        ['songs', 'songs'],
        ['Songs', 'game_start'],
        [null, 'game_start'],
      ],
    ],
    [
      'digital_auto_accept_songs',
      [
        [1, 1],
        ['12', 12],
        [1200, 999],
        [0, 10],
        [2.5, 10],
        ['', 10],
        [undefined, 10],
      ],
    ],
    [
      'clip_mode_enabled',
      [
        [1, 1],
        [null, 0],
      ],
    ],
    [
      'clip_seconds',
      [
        [5, 10],
        [301, 300],
        [10.4, 10],
        ['', 30],
        [null, 30],
        ['long', 30],
        [Infinity, 30],
      ],
    ],
    [
      'paper_cards_from',
      [
        [1, null],
        [12, 12],
        [12.5, null],
        ['', null],
        [null, null],
      ],
    ],
    [
      'bingo_indicator_paper',
      [
        [0, 0],
        ['0', 0],
        [1, 1],
        [null, 1],
        [undefined, 1],
      ],
    ],
  ];
  for (const [column, values] of cases) {
    for (const [given, stored] of values) {
      assert.equal(GAME_SETTING_READINGS[column](given), stored, `${column} ${given}`);
    }
  }
  assert.equal(clipSeconds(45), 45);
});

test('a clip is longer than phones wait before they mark its song', () => {
  // Equal values already fail, and `changed` decides which of the two settings the message names.
  // An empty or negative delay holds no clip back. The spread rows have delay 0, so only the range
  // of 10 to 300 can refuse them.
  const cases: [clipLength: unknown, autoMarkDelay: unknown, changed: 'clip' | 'delay', error: RegExp | null][] = [
    [30, 20, 'clip', null],
    [30, null, 'clip', null],
    [30, -5, 'clip', null],
    [20, 20, 'clip', /^The clip length must be longer than the auto-mark delay \(20 seconds\)\.$/],
    [20, 30, 'delay', /^The auto-mark delay must be shorter than the clip length \(20 seconds\)\.$/],
    [10.4, 10, 'clip', /longer than the auto-mark delay \(10 seconds\)/],
    ...[9, 301, '', null, 'long'].map((length): [unknown, number, 'clip', RegExp] => [
      length,
      0,
      'clip',
      /^The clip length must be between 10 and 300 seconds\.$/,
    ]),
  ];
  for (const [clipLength, autoMarkDelay, changed, error] of cases) {
    const said = clipSettingsError({ clipsOn: 1, clipLength, autoMarkDelay, changed });
    if (error) assert.match(said ?? '', error);
    else assert.equal(said, null);
    // With clips off, even the pairs refused above must pass.
    assert.equal(clipSettingsError({ clipsOn: 0, clipLength, autoMarkDelay, changed }), null);
  }
});

test('a save is judged by what it changes', () => {
  const stored = { clip_mode_enabled: 1, clip_seconds: 30, digital_auto_mark_delay_seconds: 20 };
  // A delay of 40 against a clip of 30 breaks the rule before anything is saved.
  const broken = { ...stored, digital_auto_mark_delay_seconds: 40 };
  const field = (before: typeof stored, save: object) => clipSaveError(before, save)?.field ?? null;
  assert.equal(field(stored, { clip_seconds: 20 }), 'clip_seconds');
  assert.equal(field(stored, { clip_seconds: '' }), 'clip_seconds');
  assert.equal(field(stored, { digital_auto_mark_delay_seconds: 30 }), 'digital_auto_mark_delay_seconds');
  assert.equal(field(broken, { ...broken }), null, 'as an import left it');
  // The text '30' counts as the stored 30, so this save changes neither clip value and the old
  // conflict does not block it.
  assert.equal(field(broken, { clip_seconds: '30', display_game_name: 0 }), null);
  // 35 is nearer but still above 30, and a changed delay is judged.
  assert.equal(field(broken, { digital_auto_mark_delay_seconds: 35 }), 'digital_auto_mark_delay_seconds');
  assert.equal(field(broken, { clip_mode_enabled: 0 }), null);
});
