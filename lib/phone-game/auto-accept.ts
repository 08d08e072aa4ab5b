/** When a join request is accepted without the host, and what speaks against it. */
import { songLimit, untilMode } from '../common/game/setting-values.ts';

export interface AutoAcceptSettings {
  digital_auto_accept?: unknown;
  digital_auto_accept_until?: unknown;
  digital_auto_accept_songs?: unknown;
}

/** The part of the deck that is kept for players whom the host lets in. */
const POOL_RESERVE = 0.2;

/** A count that cannot be read never counts as no songs. */
const countOf = (value: unknown): number => {
  const count = typeof value === 'string' && /^\d+$/.test(value) ? Number(value) : value;
  return typeof count === 'number' && Number.isInteger(count) && count >= 0 ? count : Number.POSITIVE_INFINITY;
};

/** Whether the host wants it now, with this many songs of the round begun. */
export const shouldAutoAccept = (settings: AutoAcceptSettings | null | undefined, songsPlayed: unknown): boolean => {
  if (Number(settings?.digital_auto_accept) !== 1) return false;
  const limit =
    untilMode(settings?.digital_auto_accept_until) === 'songs' ? songLimit(settings?.digital_auto_accept_songs) : 1;
  return countOf(songsPlayed) < limit;
};

const same = (known: unknown, given: unknown) => !!known && !!given && String(known) === String(given);

/** Whether the host has turned this player away earlier in the game, known by the phone or by the Pass. */
export const answeredBefore = (
  turnedAway: readonly { deviceId: string | null; pass_id: string | null }[],
  { deviceId, passId }: { deviceId?: string | null; passId?: string | null },
): boolean => turnedAway.some((player) => same(player.deviceId, deviceId) || same(player.pass_id, passId));

/** Why the host is to answer this request, or null. */
export const autoAcceptBlocked = ({
  answeredBefore,
  strangerAfterRemoval,
  connectionUsed,
  freeCards,
  totalCards,
  requested,
}: {
  answeredBefore: boolean;
  /** The host has removed a player tonight, and this phone has not played before. */
  strangerAfterRemoval: boolean;
  /** Another join came in by itself through the same connection. */
  connectionUsed: boolean;
  freeCards: number;
  totalCards: number;
  requested: number;
}): string | null => {
  if (answeredBefore) return 'removed or denied earlier in this game';
  if (strangerAfterRemoval) return 'a player was removed tonight, and this phone is new';
  if (connectionUsed) return 'this connection has already joined automatically';
  if (totalCards <= 0 || freeCards - requested < POOL_RESERVE * totalCards) {
    return `fewer than ${Math.round(POOL_RESERVE * 100)}% of the cards would be left`;
  }
  return null;
};
