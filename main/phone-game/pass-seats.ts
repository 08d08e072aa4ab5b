/** Seats of players who sign in after they have joined. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { rows, run } from '../database/index.ts';
import { type DigitalGame, tonightsGame } from '../game/index.ts';
import { recordAttendance } from '../participation/index.ts';
import { liveGame } from './live-game.ts';
import { issuedCardsOf, type Seat } from './seats.ts';

/** Tonight counts for the player from now on, with the cards they hold. */
export const attachPass = (game: DigitalGame, seat: Seat, passId: string) => {
  run('UPDATE players SET pass_id = ? WHERE id = ?', passId, seat.id);
  console.log('Attached Pass to a seated player:', passId, seat.id);
  if (seat.status !== 'accepted') return;
  try {
    recordAttendance({
      passId,
      game: tonightsGame(),
      cardsPlayed: issuedCardsOf(seat).length || 1,
      source: 'digital',
      playlistName: game.playlistName,
    });
  } catch (error) {
    console.error('Seat attendance error:', errorMessage(error));
  }
};

/** The same for whoever has got their Pass on this phone. A seat that counts for a Pass already stays with it. */
export const attachPassToPhone = (passId: string, deviceId: string | null) => {
  const game = liveGame()?.game;
  if (!game || !deviceId) return;
  const seats = rows<Seat>(
    `SELECT * FROM players WHERE gameId = ? AND deviceId = ? AND pass_id IS NULL AND status IN ('pending', 'accepted')`,
    game.id,
    deviceId,
  );
  for (const seat of seats) attachPass(game, seat, passId);
};
