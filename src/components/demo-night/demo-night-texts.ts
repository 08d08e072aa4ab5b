import type {
  DemoNightProgress,
  DemoNightRemovalPreview,
  DemoNightRemoved,
  DemoNightState,
} from '../../../lib/common/demo-night/demo-night.ts';
import { gamesLost } from '../../../lib/common/game/games-lost.ts';

const megabytes = (bytes: number) => `${Math.round(bytes / 1_048_576)} MB`;

export const progressLine = (progress: DemoNightProgress | null): string => {
  if (!progress) return 'Getting the track list…';
  const { done, count, doneBytes, totalBytes } = progress;
  return `Song ${Math.min(done + 1, count)} of ${count} · ${megabytes(doneBytes)} of ${megabytes(totalBytes)}`;
};

export const progressPercent = (progress: DemoNightProgress | null): number =>
  progress?.totalBytes ? Math.min(100, Math.round((progress.doneBytes / progress.totalBytes) * 100)) : 0;

/** What goes with Demo Night when it is removed; nothing when no game was played on it. */
export const removalWarning = ({ games = 0, players = 0 }: Partial<DemoNightRemovalPreview>): string | null =>
  games > 0 ? `This ${gamesLost(games, players)}` : null;

/** The playlist is there, its videos are not. */
export const missingVideosLine = (missing: number): string =>
  missing === 1
    ? '1 of its videos is missing on this computer. Download it again to play it.'
    : `${missing} of its videos are missing on this computer. Download them again to play it.`;

export const keptSongsLine = ({
  keptSongs,
  keptIn,
}: Pick<DemoNightRemoved, 'keptSongs' | 'keptIn'>): string | undefined =>
  keptSongs > 0
    ? `${keptSongs} of its songs stay, because ${keptIn.join(', ') || 'the queue on Play Game'} uses them.`
    : undefined;

export type DemoNightCase = 'installing' | 'installed' | 'missing' | 'offer';

/** Which face the card shows; on Home none when there is nothing to offer or to tell. */
export const demoNightCase = (
  { installed, dismissed, gameReady, missingFiles }: DemoNightState,
  installing: boolean,
  inSettings: boolean,
): DemoNightCase | null => {
  if (installing) return 'installing';
  if (installed) return 'installed';
  if (missingFiles > 0) return 'missing';
  return inSettings || (!dismissed && !gameReady) ? 'offer' : null;
};
