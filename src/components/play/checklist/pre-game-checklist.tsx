import type { GameSettings } from '../../../../lib/common/game/settings.ts';
import type { PlaylistRow } from '../../../../lib/common/library/playlist.ts';
import { Button } from '../../../ui/index.ts';

export interface ChecklistFacts {
  readonly tab: 'paper' | 'digital';
  readonly playerPassOn: boolean;
  readonly hasVenues: boolean;
  /** Empty for none, as are the filter and the playlist's id. */
  readonly selectedVenueId: string;
  readonly gridFilter: string;
  readonly selectedPlaylistId: string;
  readonly queueLength: number;
  readonly playlist: PlaylistRow | null;
  readonly settings: GameSettings | null;
  readonly gameWindowOpen: boolean;
  readonly digitalActive: boolean;
  readonly claimUrl: string | null;
  readonly projectorQr: 'join' | 'claim' | null;
  readonly gameStarted: boolean;
  readonly manualTicks: Readonly<Record<string, boolean>>;
}

export type ChecklistStepId =
  | 'venue'
  | 'grid'
  | 'playlist'
  | 'pattern'
  | 'cards'
  | 'printed'
  | 'settings'
  | 'digital'
  | 'claim'
  | 'window'
  | 'joinQr'
  | 'start';

export interface PreGameChecklistProps {
  readonly facts: ChecklistFacts;
  readonly onTabChange: (tab: ChecklistFacts['tab']) => void;
  readonly onToggleTick: (step: ChecklistStepId) => void;
  /** What a press on each step does. */
  readonly actions: Readonly<Record<ChecklistStepId, () => void>>;
  readonly onScreenCheck?: () => void;
}

/** Leads the host through setting up the night. For now only its last step. */
export const PreGameChecklist = ({ actions }: PreGameChecklistProps) => (
  <section aria-label="Before you start" className="flex flex-col gap-4 p-4">
    <h2 className="font-display text-heading">Before you start</h2>
    <Button look="main" onClick={actions.start}>
      Start the game
    </Button>
  </section>
);
