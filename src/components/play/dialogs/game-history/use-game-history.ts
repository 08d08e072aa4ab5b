/*
 * Reads and holds what the Game History dialog shows, along with the chosen venue and the ticked
 * games. Opening the dialog runs `load`, which the dialog also calls after changes that touch more
 * than one row. A corrected headcount updates just its own row.
 */
import { useCallback, useEffect, useState } from 'react';
import { errorMessage } from '../../../../../lib/common/error-message.ts';
import type { GameHistoryEntry } from '../../../../../lib/common/game/game-history.ts';
import type { Venue } from '../../../../../lib/common/venues/venue.ts';

interface History {
  readonly games: readonly GameHistoryEntry[];
  readonly venues: readonly Venue[];
  readonly locale: string;
  readonly passesOn: boolean;
}

/**
 * The four calls run side by side, and one that fails fails the whole reading, so games never
 * appear without their venues.
 */
const readHistory = async (): Promise<History> => {
  const [games, locale, venues, passesOn] = await Promise.all([
    coreAPI.history.list(),
    coreAPI.system.getSystemLocale(),
    coreAPI.venues.list(),
    coreAPI.players.isEnabled(),
  ]);
  return { games: games ?? [], locale: locale || 'en-AU', venues: venues ?? [], passesOn };
};

/** The recorded games with all that the dialog needs to show them, read anew each time it opens. */
export const useGameHistory = (open: boolean) => {
  const [history, setHistory] = useState<History | null>(null);
  const [failure, setFailure] = useState<string | null>(null);
  const [venueId, setVenueId] = useState('');
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set());

  // Keeps one identity for good, so the effect below runs when `open` changes and not on each
  // render.
  const load = useCallback(async () => {
    try {
      const read = await readHistory();
      setHistory(read);
      setFailure(null);
      // A chosen venue survives the reload if it still exists; otherwise the filter falls back to
      // all venues.
      setVenueId((chosen) => (read.venues.some(({ id }) => id === chosen) ? chosen : ''));
      setSelected(new Set());
    } catch (error) {
      // The previous history and selection are left as they were.
      setFailure(errorMessage(error));
    }
  }, []);

  useEffect(() => {
    if (open) load();
  }, [open, load]);

  const chooseVenue = (id: string) => {
    setVenueId(id);
    // Ticks on games that the new filter hides would otherwise still be deleted or exported.
    setSelected(new Set());
  };
  // Adds the id if it is missing and removes it if it is there, in a new set, so React notices the
  // change.
  const toggle = (id: string) => setSelected((current) => current.symmetricDifference(new Set([id])));

  /** The total follows the headcount in the core. */
  const savePaperCount = async (game: GameHistoryEntry, players_paper: number) => {
    if (players_paper === game.players_paper) return;
    await coreAPI.history.updateEntry(game.id, { players_paper });
    const stored = await coreAPI.history.get(game.id);
    // Merges the stored entry into its row alone, which keeps the selection and the filter.
    setHistory(
      (current) =>
        current && {
          ...current,
          games: current.games.map((each) => (each.id === game.id ? { ...each, ...stored } : each)),
        },
    );
  };

  return { history, failure, load, venueId, chooseVenue, selected, toggle, savePaperCount };
};
