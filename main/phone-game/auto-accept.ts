/** Lets a player in without the host, while the host wants that and nothing speaks against it. */
import { errorMessage } from '../../lib/common/error-message.ts';
import {
  type AutoAcceptSettings,
  answeredBefore,
  autoAcceptBlocked,
  shouldAutoAccept,
} from '../../lib/phone-game/auto-accept.ts';
import { row, rows } from '../database/index.ts';
import type { DigitalGame } from '../game/index.ts';
import { push } from '../shell/index.ts';
import { requestsWindow } from '../windows/index.ts';
import { answerJoinRequest } from './answer-join.ts';
import { mustAskHost } from './regulars.ts';

/** Phone connections that a player came in through by themselves. One that closes drops out. */
const autoJoinedConnections = new WeakSet<object>();

interface Joiner {
  playerId: string;
  /** How many they ask for. */
  cards: number;
  deviceId: string | null;
  passId: string | null;
}

const wantedNow = () =>
  shouldAutoAccept(
    row<AutoAcceptSettings>(
      'SELECT digital_auto_accept, digital_auto_accept_until, digital_auto_accept_songs FROM game_settings LIMIT 1',
    ),
    row<{ songs: number }>('SELECT count(DISTINCT videoId) AS songs FROM played_videos')?.songs,
  );

const objection = (connection: object, game: DigitalGame, joiner: Joiner): string | null => {
  const deck = row<{ total: number; free: number }>(
    'SELECT count(*) AS total, count(*) FILTER (WHERE issued = 0) AS free FROM cards WHERE playlistId = ?',
    game.playlistId,
  );
  const turnedAway = rows<{ deviceId: string | null; pass_id: string | null }>(
    `SELECT deviceId, pass_id FROM players WHERE gameId = ? AND status IN ('removed', 'denied')`,
    game.id,
  );
  return autoAcceptBlocked({
    answeredBefore: answeredBefore(turnedAway, joiner),
    strangerAfterRemoval: mustAskHost(joiner.deviceId),
    connectionUsed: autoJoinedConnections.has(connection),
    freeCards: deck?.free ?? 0,
    totalCards: deck?.total ?? 0,
    requested: joiner.cards,
  });
};

/** Whether the player got in. If not, the request waits for the host, whatever the reason. */
export const acceptedAutomatically = (connection: object, game: DigitalGame, joiner: Joiner): boolean => {
  try {
    if (!wantedNow()) return false;
    const reason = objection(connection, game, joiner);
    if (reason) {
      console.log('Auto accept stood aside for a join request:', reason);
      return false;
    }
    // An attempt counts, whatever comes of it.
    autoJoinedConnections.add(connection);
    const { playerId } = joiner;
    const answer = answerJoinRequest(playerId, true);
    if (answer.error !== undefined) {
      console.warn('Auto accept could not approve a join request:', answer.error);
      return false;
    }
    if (answer.sendFailed) {
      console.warn('Auto accept issued cards that did not reach the phone:', playerId);
      push(requestsWindow(), 'player-updated', { playerId, warning: answer.warning });
    }
    return true;
  } catch (error) {
    console.error('Auto accept failed; the request waits for the host:', errorMessage(error));
    return false;
  }
};
