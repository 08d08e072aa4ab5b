/*
 * Judges a waiting call for the host and carries the verdict to the room, the players and the
 * records. `checkBingo` first gathers all it needs and refuses if the call, the player or the
 * settings no longer fit, then has all the player's cards judged. A win goes to `keepWin`, which
 * records it, and a loss to `tellLoser`, which notes the refusal and may notify that player. The
 * player's calls are removed last, once the check is marked as showing.
 */
import type { ValuesOf } from '../../lib/common/bridge/index.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { CallCheckAnswer } from '../../lib/common/phone-game/answers.ts';
import { seatRoom } from '../../lib/common/phone-game/protocol.ts';
import { RELAY_ENDED_MESSAGE } from '../../lib/common/relay/host-status.ts';
import { afterRejectedCall } from '../../lib/phone-game/played-songs.ts';
import { row } from '../database/index.ts';
import { currentDigitalGame, type DigitalGame, tonightsGame } from '../game/index.ts';
import { recordAttendance, recordWin } from '../participation/index.ts';
import { noteBingoIndicatorWin, type PatternRule, readPatternRule } from '../play/index.ts';
import { push } from '../shell/index.ts';
import { gameBroadcastWindow, mainWindow, setDigitalCheckOverlay } from '../windows/index.ts';
import { judge } from './call-verdicts.ts';
import { callsOf, removeCalls } from './calls.ts';
import { liveGame } from './live-game.ts';
import { autoMarkOnNow, patternKeyNow, verdictRests, winKey } from './rules-now.ts';
import { cardsForPhone, issuedCardsOf, type Seat, seatOf, storedCardsOf } from './seats.ts';

interface ResultFiles {
  winner_video_file: string | null;
  winner_audio_file: string | null;
  no_bingo_audio_file: string | null;
}

/** One win for a check, however many of the cards have won. Not even a failure here keeps the host from the verdict. */
const keepWin = (game: DigitalGame, seat: Seat, cardNumber: number, { patternType, customPatternId }: PatternRule) => {
  // Stands before the `try`, so the card is marked as won in this game even if the records below
  // cannot be written.
  game.wonCards.add(cardNumber);
  noteBingoIndicatorWin(cardNumber, patternType, customPatternId, 'digital');
  try {
    const record = { passId: seat.pass_id, game: tonightsGame(), source: 'digital' } as const;
    recordWin({ ...record, patternType, customPatternId, cardNumber });
    // Player Passes may have been off when the cards were dealt, and whoever wins has played.
    const cardsPlayed = issuedCardsOf(seat).length;
    recordAttendance({ ...record, cardsPlayed, playlistName: game.playlistName, onlyIfAbsent: true });
  } catch (error) {
    console.error('Record win error:', errorMessage(error));
  }
};

const tellLoser = (game: DigitalGame, callId: string, seat: Seat) => {
  // Notes what the verdict rested on. `answerCall` compares this with the state at the next call
  // and refuses while the two are equal; a new song, another card or another pattern makes them
  // differ.
  game.refusedBy.set(seat.id, verdictRests(game, seat));
  // Runs while `game.calls` still holds this call, as `removeCalls` deletes the entry afterwards.
  const notice = afterRejectedCall(game, callId, seat.id, autoMarkOnNow(), patternKeyNow());
  if (notice) liveGame()?.phones.to(seatRoom(seat.id)).emit('call-refused', notice);
};

/**
 * Checks a call before the room: play pauses, the winning card shows, and the player has no other call waiting any more, as all
 * their cards were judged. Every refusal, and every read that may fail, comes before the first effect.
 */
export const checkBingo = ({ callId, playerId, cardNumber }: ValuesOf<'check-bingo'>[0]): CallCheckAnswer => {
  const game = currentDigitalGame;
  if (!game) return { error: 'No active digital game' };
  if (game.relayEnded) return { error: RELAY_ENDED_MESSAGE };
  // Takes all the player's calls, not just the one checked, since one verdict answers them
  // together.
  const calls = callsOf(game, playerId);
  const seat = seatOf(game.id, playerId);
  if (!calls.some(({ id }) => id === callId) || seat?.status !== 'accepted') {
    return { error: 'That call was withdrawn: the player is no longer holding those cards.' };
  }
  const rule = readPatternRule();
  if (rule.missing) return { error: 'The game settings could not be read, so this call cannot be checked.' };
  const playlist = row<{ name: string }>('SELECT name FROM playlists WHERE id = ?', game.playlistId);
  const files = row<ResultFiles>(
    'SELECT winner_video_file, winner_audio_file, no_bingo_audio_file FROM general_settings LIMIT 1',
  );
  const cards = judge(game, storedCardsOf(seat), rule);
  // A fresh win goes first: if cards 2 and 3 win and 2 has won before, 3 is shown. If both have,
  // it is 2 again.
  const winner = cards.find(({ isWin, wonBefore }) => isWin && !wonBefore) ?? cards.find(({ isWin }) => isWin);
  const isWin = !!winner;
  // Without a winner the room sees the card that was called. If no card can be shown, the overlay
  // is left out and the answer carries a null number.
  const [shown] = cardsForPhone(game.playlistId, [winner?.cardNumber ?? cardNumber]);

  if (shown) {
    push(gameBroadcastWindow(), 'show-card-overlay', {
      grid: shown.grid,
      playedVideoIds: game.playedVideos,
      playlistName: playlist?.name ?? 'Unknown',
      cardNumber: shown.number,
      isWin,
    });
  }
  push(mainWindow(), 'pause-game');
  if (winner) {
    const path = files?.winner_video_file;
    if (path) push(gameBroadcastWindow(), 'play-overlay-video', { path, startTime: 0 });
    keepWin(game, seat, winner.cardNumber, rule);
    // Confirms the other winning cards too, though one win was recorded, so a later check reads
    // them as won before.
    for (const { cardNumber, isWin } of cards) if (isWin) game.confirmedWins.add(winKey(cardNumber));
  } else {
    tellLoser(game, callId, seat);
  }
  // Must come before `removeCalls`: that ends in `clearUnlessWaiting`, which would take the alert
  // off the phones while the result is still on show.
  setDigitalCheckOverlay(true);
  removeCalls(game, calls);
  return {
    success: true,
    isWin,
    cardNumber: shown?.number ?? null,
    cards,
    resultAudioFile: (isWin ? files?.winner_audio_file : files?.no_bingo_audio_file) || null,
    unseen: gameBroadcastWindow() === null,
  };
};
