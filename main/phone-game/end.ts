/** Ends the phone game, in whatever way it comes to an end. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { clearPhoneGame, db, run, transaction } from '../database/index.ts';
import { announce } from '../events.ts';
import { type DigitalGame, finaliseCurrentGame } from '../game/index.ts';
import { freeDeck } from '../library/index.ts';
import { push } from '../shell/index.ts';
import { closeBingoCallsWindow, closeRequestsWindow, gameBroadcastWindow } from '../windows/index.ts';
import { hideJoinCode } from './join-screen.ts';
import { forgetLiveGame, liveGame, noteGameOver } from './live-game.ts';

/** Every player goes, with their calls, and every card is free again. */
export const freeSeats = ({ playlistId }: DigitalGame) =>
  transaction(() => {
    freeDeck(playlistId);
    run('DELETE FROM players');
  });

/** Sends the players home. Their seats stay until the history has their number. */
export const sendGameOver = async () => {
  const live = liveGame();
  if (!live) return;
  noteGameOver();
  await Promise.all([hideJoinCode(), live.way.sendGameOver()]);
};

let ending: Promise<unknown> = Promise.resolve();

/** Done once a game that has ended has given everything back. */
export const phoneGameEnded = () => ending;

/**
 * Stops the game, if there is one, and waits until the next one can start. The tables and the game go in one step: a player let
 * in between would keep a card of the next game.
 */
export const endPhoneGame = async (clearTables = freeSeats) => {
  const live = liveGame();
  if (live) {
    clearTables(live.game);
    forgetLiveGame();
    announce('round-changed');
    push(gameBroadcastWindow(), 'hide-bingo-alert');
    ending = Promise.allSettled([closeBingoCallsWindow(), hideJoinCode(), closeRequestsWindow(), live.way.close()]);
  }
  await ending;
};

/** At quit nothing may stay behind in the database, however long the network takes. */
export const fullCleanupDigitalState = async () => {
  try {
    if (db) {
      finaliseCurrentGame();
      transaction(clearPhoneGame);
    }
  } catch (error) {
    console.error('DB cleanup partial failure:', errorMessage(error));
  }
  await endPhoneGame(() => {});
};
