/*
 * Answers requests to list, read, add, change and delete sound effects, once `registerSounds` has
 * run. Each change writes to the database first and announces it afterwards, so a listener that
 * reads the table at once finds the new state; a write that throws is not announced.
 */
import { randomUUID } from 'node:crypto';
import type { NewSoundEffect, SoundEffect } from '../../lib/common/sounds/sounds.ts';
import { insertRow, row, rows, run } from '../database/index.ts';
import { announce } from '../events.ts';
import { handle } from '../shell/index.ts';

/** Null counts as given, and as off. */
const inBar = (given: number | null | undefined, absent: number | null) =>
  given === undefined ? absent : given ? 1 : 0;

const addSound = ({ title, filename, show_in_bar }: NewSoundEffect) => {
  insertRow('sound_effects', { id: randomUUID(), title, filename, show_in_bar: inBar(show_in_bar, 1) });
  announce('sounds-changed');
};

const updateSound = ({ id, title, filename, show_in_bar }: NewSoundEffect & { id: string }) => {
  // Left out, `show_in_bar` arrives here as NULL and ifnull keeps the stored value. An explicit
  // null has already become 0, so it switches the sound off.
  run(
    'UPDATE sound_effects SET title = ?, filename = ?, show_in_bar = ifnull(?, show_in_bar) WHERE id = ?',
    title,
    filename,
    inBar(show_in_bar, null),
    id,
  );
  announce('sounds-changed');
};

const deleteSound = (id: string) => {
  run('DELETE FROM sound_effects WHERE id = ?', id);
  announce('sounds-changed');
};

export const registerSounds = () => {
  handle('get-sound-effects', () => rows<SoundEffect>('SELECT * FROM sound_effects'));
  handle('get-sound-effect', (_caller, id) => row<SoundEffect>('SELECT * FROM sound_effects WHERE id = ?', id));
  handle('add-sound-effect', (_caller, sound) => addSound(sound));
  handle('update-sound-effect', (_caller, sound) => updateSound(sound));
  handle('delete-sound-effect', (_caller, id) => deleteSound(id));
};
