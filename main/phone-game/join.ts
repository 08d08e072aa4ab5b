/** A phone asks for a seat in the game, or finds the one it has. */
import { randomUUID } from 'node:crypto';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { PendingPlayer } from '../../lib/common/phone-game/answers.ts';
import {
  INVALID_CODE_MESSAGE,
  JOIN_FAILED_MESSAGE,
  NO_GAME_MESSAGE,
  OLD_PAGE_MESSAGE,
} from '../../lib/common/phone-game/messages.ts';
import { type HostEvents, seatRoom } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneConnection } from '../../lib/common/relay/phones.ts';
import { callFromOldPage, pageProtocol } from '../../lib/phone-game/played-songs.ts';
import { deviceIdOf } from '../../lib/players/device-id.ts';
import { seenName } from '../../lib/players/seen-name.ts';
import { insertRow, row } from '../database/index.ts';
import type { DigitalGame } from '../game/index.ts';
import { push } from '../shell/index.ts';
import { showRequestsWindow } from '../windows/index.ts';
import { acceptedAutomatically } from './auto-accept.ts';
import { type LiveGame, liveGame } from './live-game.ts';
import { namedPass } from './named-pass.ts';
import { attachPass } from './pass-seats.ts';
import { autoMarkOnNow } from './rules-now.ts';
import { cardsForPhone, issuedCardsOf, type Seat, seatOfConnection, sendSeat, takeSeat } from './seats.ts';
import { getCurrentSettings } from './settings-message.ts';

/** A field that holds text, or the empty text for none. Anything else is no request of our page. */
const textOf = (value: unknown): string => {
  if (value === undefined || value === null) return '';
  if (typeof value !== 'string') throw new TypeError(`Expected text, got ${typeof value}`);
  return value;
};

/** The newest seat that this phone or this Pass holds, or that this connection has got. */
const heldSeat = (phone: object, game: DigitalGame, deviceId: string | null, passId: string | null) =>
  row<Seat>(
    `SELECT * FROM players
     WHERE gameId = ? AND status IN ('pending', 'accepted') AND (deviceId = ? OR pass_id = ? OR id = ?)
     ORDER BY rowid DESC LIMIT 1`,
    game.id,
    deviceId,
    passId,
    seatOfConnection(phone),
  );

/** The first 40 characters of a name; one that takes two places in memory is not cut in half. */
const nameOf = (value: unknown): string =>
  (typeof value === 'string' && /^.{0,40}/su.exec(seenName(value))?.[0]) || 'Player';

const newPlayer = (data: Record<string, unknown>): Omit<PendingPlayer, 'playerId'> => {
  const most = Math.max(Math.trunc(getCurrentSettings().maxCardsPerPlayer), 1);
  const cards = Math.trunc(Number(data.cards)) || 1;
  return { name: nameOf(data.name), cards: Math.min(Math.max(cards, 1), most) };
};

/** Puts a request before the host, whose window may be closed or still loading. */
const askHost = async (player: PendingPlayer) => {
  try {
    const window = await showRequestsWindow();
    const tell = () => push(window, 'new-player-request', player);
    if (window.isLoading) window.once('loaded', tell);
    else tell();
  } catch (error) {
    console.error('The request to join is not on the screen:', errorMessage(error));
  }
};

const join = (
  phone: PhoneConnection<HostEvents>,
  { game, phones }: LiveGame,
  data: Record<string, unknown>,
  answered: () => void,
) => {
  // It did not wait for its turn, and no answer finds it any more.
  if (!phone.connected) return;
  const protocol = pageProtocol(data);
  if (callFromOldPage(protocol, autoMarkOnNow())) {
    phone.emit('request-response', { status: 'no_game', message: OLD_PAGE_MESSAGE });
    return;
  }
  const deviceId = deviceIdOf(textOf(data.deviceId));
  const passId = namedPass(phone, data.passCode, deviceId);

  const askToWait = (playerId: string) => {
    answered();
    phones.to(seatRoom(playerId)).emit('request-pending', { playerId });
  };

  const seat = heldSeat(phone, game, deviceId, passId);
  if (seat) {
    if (passId && !seat.pass_id) attachPass(game, seat, passId);
    takeSeat(phone, game, seat.id, protocol);
    if (seat.status === 'pending') return askToWait(seat.id);
    const cards = cardsForPhone(game.playlistId, issuedCardsOf(seat));
    answered();
    return sendSeat(phone, game, seat, cards, { protocol });
  }

  const player = { playerId: randomUUID(), ...newPlayer(data) };
  insertRow('players', {
    id: player.playerId,
    gameId: game.id,
    name: player.name,
    status: 'pending',
    requestedCards: player.cards,
    deviceId,
    pass_id: passId,
  });
  takeSeat(phone, game, player.playerId, protocol);
  // Before any approval: a phone that hears only of its cards would come back from a reload without a seat.
  askToWait(player.playerId);
  if (!acceptedAutomatically(phone, game, { ...player, deviceId, passId })) askHost(player);
};

export const joinRequest = (phone: PhoneConnection<HostEvents>, data: Record<string, unknown>) => {
  let answered = false;
  try {
    const live = liveGame();
    if (!live) {
      phone.emit('request-response', { status: 'no_game', message: NO_GAME_MESSAGE });
    } else if (textOf(data.code).toUpperCase() !== live.game.code) {
      phone.emit('request-response', { status: 'invalid_code', message: INVALID_CODE_MESSAGE });
    } else {
      join(phone, live, data, () => {
        answered = true;
      });
    }
  } catch (error) {
    console.error('Join request failed:', errorMessage(error));
    if (answered) return;
    phone.emit('request-response', { status: 'no_game', message: JOIN_FAILED_MESSAGE });
  }
};
