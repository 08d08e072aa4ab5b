import { byName } from '../by-name.ts';

/** A sound that the host can play at any moment of a game. */
export interface SoundEffect {
  id: string;
  title: string;
  /** The full path of the file. */
  filename: string;
  /** Whether it has a button on the sound bar: 0 or 1. */
  show_in_bar: number;
}

export type NewSoundEffect = Omit<SoundEffect, 'id' | 'show_in_bar'> & { show_in_bar?: number | null };

/** The sounds that have a button, as every sound bar lists them. */
export const barSounds = <Sound extends Pick<SoundEffect, 'title' | 'show_in_bar'>>(
  sounds: readonly Sound[],
): Sound[] =>
  sounds.filter(({ show_in_bar }) => show_in_bar ?? true).sort((a, b) => byName({ name: a.title }, { name: b.title }));
