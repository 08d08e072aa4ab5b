import type { PlaylistImportAnswer } from '../../../../lib/common/transfer/answers.ts';

/** What goes with a playlist whose games were attended. */
export const deletionWarning = (name: string, games: number, players: number): string => {
  const playedGames = games === 1 ? 'game' : `${games} games`;
  const passPages =
    players > 0 ? `, and those games leave ${players} ${players === 1 ? 'player' : 'players'}' Player Pass pages` : '';
  return `Deleting “${name}” also deletes the ${playedGames} played on it${passPages}. This cannot be undone.`;
};

export const importNotes = ({
  missingVideos,
  unmappedCells,
}: Pick<Extract<PlaylistImportAnswer, { success: true }>, 'missingVideos' | 'unmappedCells'>): string =>
  [
    missingVideos > 0 && `${missingVideos} video file(s) still to copy into your library`,
    unmappedCells > 0 && `${unmappedCells} card cell(s) had no matching song in the export`,
  ]
    .filter(Boolean)
    .join(' · ');

const names = new Intl.Collator(undefined, { sensitivity: 'base' });

/** Case and accents make no difference. */
export const byName = (a: { name: string }, b: { name: string }): number => names.compare(a.name, b.name);
