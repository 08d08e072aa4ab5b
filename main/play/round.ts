/** What the core remembers of the round besides its tables. A restart forgets it. */
import { on } from '../events.ts';

let firstSongAt: string | null = null;

/** When the round's first song began; null when that was before this run. */
export const roundFirstSongAt = (): string | null => firstSongAt;

export const noteFirstSong = () => {
  firstSongAt = new Date().toISOString();
};

on('round-changed', (over) => {
  if (over === 'new-round') firstSongAt = null;
});
