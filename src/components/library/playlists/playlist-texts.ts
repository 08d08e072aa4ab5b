/*
 * Turns counts into the sentences shown when a playlist is deleted or imported.
 */
import { gamesLost } from '../../../../lib/common/game/games-lost.ts';
import type { PlaylistImportAnswer } from '../../../../lib/common/transfer/answers.ts';

/** What goes with a playlist. */
export interface PlaylistLoss {
  readonly cards: number;
  readonly games: number;
  readonly players: number;
}

/**
 * Only the name is set here. The rest of the sentence, with its plurals, comes from gamesLost.
 */
export const deletionWarning = (name: string, { cards, games, players }: PlaylistLoss): string =>
  `Deleting “${name}” ${gamesLost(games, players, { cards })}`;

/**
 * A count of 0 turns into false and is filtered out, so a single note carries no separator and two
 * zeros give an empty string.
 */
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
