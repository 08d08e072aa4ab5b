import type { Failed } from '../../lib/common/answers.ts';
import type { VenueBackfill } from '../../lib/common/venues/answers.ts';
import { matchVenueForGame } from '../../lib/common/venues/gig-date.ts';
import type { Venue } from '../../lib/common/venues/venue.ts';
import { rows, run, transaction } from '../database/index.ts';
import { listVenues, orFailed } from '../venues/index.ts';

interface Game {
  id: string;
  datetime: string;
}

/** How many games each venue's name gets, most games first. */
const countByName = (matches: readonly { venue: Venue }[]) =>
  [...Map.groupBy(matches, ({ venue }) => venue.name)]
    .map(([name, games]) => ({ name, count: games.length }))
    .sort((a, b) => b.count - a.count);

/**
 * Gives games recorded without a venue the one whose night they fall into. A game that has a venue is a fact and is never
 * looked at again: else a change of a venue's hours would rewrite the history.
 */
export const backfillHistoryVenues = ({ preview = true } = {}): VenueBackfill | Failed =>
  orFailed('Backfill history venues', () => {
    const venues = listVenues();
    if (venues.length === 0) {
      return { success: false, error: 'Add a venue first — there is nothing to match games against.' };
    }
    const games = rows<Game>('SELECT id, datetime FROM game_history WHERE venue_id IS NULL ORDER BY datetime DESC');
    const found = games.map((game) => ({ game, ...matchVenueForGame(game.datetime, venues) }));
    const matches = found.flatMap(({ game, match }) => (match ? [{ game, venue: match }] : []));

    if (!preview) {
      transaction(() => {
        for (const { game, venue } of matches) {
          run(
            'UPDATE game_history SET venue_id = ?, venue_name = ? WHERE id = ? AND venue_id IS NULL',
            venue.id,
            venue.name,
            game.id,
          );
        }
      });
    }
    return {
      success: true,
      preview,
      byVenue: countByName(matches),
      matched: matches.length,
      ambiguous: found
        .filter(({ candidates }) => candidates.length > 1)
        .map(({ game, candidates }) => ({ ...game, venues: candidates.map(({ name }) => name) })),
      unmatched: found.filter(({ candidates }) => candidates.length === 0).length,
      total: games.length,
    };
  });
