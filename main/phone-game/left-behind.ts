/**
 * Requests to join whose phone has gone since. One that sleeps comes back for its answer, and so does the whole room once the
 * venue's network is back. One that connects anew for every request would fill the host's list without end: of those left behind,
 * the oldest give way.
 */
import { rows, run } from '../database/index.ts';
import type { DigitalGame } from '../game/index.ts';
import { push } from '../shell/index.ts';
import { requestsWindow } from '../windows/index.ts';

/** Who stays for less has only come to ask. */
const WAITED_MS = 10_000;
const MOST_HASTY = 40;
/** A full room. */
const MOST_WAITING = 350;

interface Presence {
  /** The connection that each player was last seen on, while it lasts. */
  held: Map<string, { phone: object; since: number }>;
  /** Players who have waited for their answer. */
  waited: Set<string>;
}

const presences = new WeakMap<DigitalGame, Presence>();

const presenceIn = (game: DigitalGame): Presence => {
  const known = presences.get(game) ?? { held: new Map(), waited: new Set() };
  presences.set(game, known);
  return known;
};

export const noteSeated = (game: DigitalGame, playerId: string, phone: object) => {
  const { held } = presenceIn(game);
  if (held.get(playerId)?.phone !== phone) held.set(playerId, { phone, since: Date.now() });
};

export const noteGone = (game: DigitalGame, playerId: string, phone: object) => {
  const { held, waited } = presenceIn(game);
  const last = held.get(playerId);
  // The player may be back on another connection already.
  if (last?.phone !== phone) return;
  held.delete(playerId);
  if (Date.now() - last.since >= WAITED_MS) waited.add(playerId);
  const leftBehind = rows<{ id: string }>(
    `SELECT id FROM players WHERE gameId = ? AND status = 'pending' ORDER BY rowid`,
    game.id,
  ).filter(({ id }) => !held.has(id));
  const waiting = leftBehind.filter(({ id }) => waited.has(id));
  const hasty = leftBehind.filter(({ id }) => !waited.has(id));
  for (const { id } of [...waiting.slice(0, -MOST_WAITING), ...hasty.slice(0, -MOST_HASTY)]) {
    run('DELETE FROM players WHERE id = ?', id);
    push(requestsWindow(), 'player-updated', { playerId: id });
  }
};
