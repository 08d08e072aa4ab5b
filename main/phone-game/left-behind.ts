/**
 * Requests to join whose phone has gone since. One that sleeps comes back for its answer. One that connects anew for every
 * request would fill the host's list without end: of those left behind, the oldest give way.
 */
import { rows, run } from '../database/index.ts';
import type { DigitalGame } from '../game/index.ts';
import { push } from '../shell/index.ts';
import { requestsWindow } from '../windows/index.ts';

const MOST = 40;

/** The connection that each player was last seen on, while it lasts. */
const holders = new WeakMap<DigitalGame, Map<string, object>>();

const holdersIn = (game: DigitalGame): Map<string, object> => {
  const known = holders.get(game) ?? new Map();
  holders.set(game, known);
  return known;
};

export const noteSeated = (game: DigitalGame, playerId: string, phone: object) => holdersIn(game).set(playerId, phone);

export const noteGone = (game: DigitalGame, playerId: string, phone: object) => {
  const held = holdersIn(game);
  // The player may be back on another connection already.
  if (held.get(playerId) !== phone) return;
  held.delete(playerId);
  const leftBehind = rows<{ id: string }>(
    `SELECT id FROM players WHERE gameId = ? AND status = 'pending' ORDER BY rowid`,
    game.id,
  ).filter(({ id }) => !held.has(id));
  for (const { id } of leftBehind.slice(0, -MOST)) {
    run('DELETE FROM players WHERE id = ?', id);
    push(requestsWindow(), 'player-updated', { playerId: id });
  }
};
