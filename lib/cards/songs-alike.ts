import { nameKey } from '../common/library/name-key.ts';
import { squareParts } from '../vendor/card-theme/index.ts';
import type { SongText } from './song-text.ts';

const squareText = (song: SongText, displayOption: string): string =>
  squareParts(song, displayOption)
    .flatMap((part) => song[part]?.trim() || [])
    .join(' – ');

/** What the squares of several songs say alike, and of how many: on a card that holds two of them only one counts. */
export const songsAlike = (songs: readonly SongText[], displayOption: string) => {
  const texts = songs.map((song) => squareText(song, displayOption));
  const groups = Map.groupBy(texts, (text) => nameKey(text).replaceAll(/\s+/g, ' '));
  return [...groups.values()].flatMap((group) => (group.length > 1 ? { text: group[0], count: group.length } : []));
};
