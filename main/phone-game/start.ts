/** Opens a phone game for the room. */
import { randomUUID } from 'node:crypto';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { StartAnswer } from '../../lib/common/phone-game/answers.ts';
import { RELAY_ENDED_MESSAGE } from '../../lib/common/relay/host-status.ts';
import { recordPlayed } from '../../lib/phone-game/played-songs.ts';
import { insertRow, row, run, transaction } from '../database/index.ts';
import { announce } from '../events.ts';
import { beginDigitalGame, currentDigitalGame, type DigitalGame, gameSettings, gameSetupError } from '../game/index.ts';
import { playedSongs, songsAreShown } from '../play/index.ts';
import { push } from '../shell/index.ts';
import { mainWindow, openRequestsWindow, revealed } from '../windows/index.ts';
import { welcomePhone } from './connection.ts';
import { endPhoneGame, freeSeats, phoneGameEnded } from './end.ts';
import { showJoinScreen } from './join-screen.ts';
import { goLive, liveGame } from './live-game.ts';
import { autoMarkOnNow } from './rules-now.ts';
import { NoPhoneWay, type OpenWay, type PhoneWay } from './way.ts';

const showLoading = (message: string) => push(mainWindow(), 'show-loading', { message });
const hideLoading = () => push(mainWindow(), 'hide-loading');

/** The playlist asked for, or the loaded one. */
const playlistToPlay = (playlistId: string | null) =>
  row<{ id: string; name: string }>(
    'SELECT id, name FROM playlists WHERE id IN (?, ?) ORDER BY id = ? DESC LIMIT 1',
    playlistId,
    gameSettings().current_playlist_id,
    playlistId,
  );

/** A game that begins in the middle of a round is part of it: those songs will not play again, and Full House takes them all. */
const joinRound = (game: DigitalGame) => {
  const autoMarkOn = autoMarkOnNow();
  for (const { videoId } of playedSongs().reverse()) {
    recordPlayed(game, videoId, { autoMarkOn, delaySeconds: 0, now: Date.now() });
  }
};

/** Records the game and lets phones play it, in one step. */
const beginGame = (way: PhoneWay, playlist: { id: string; name: string }) => {
  const { code } = way;
  const settings = gameSettings();
  const id = randomUUID();
  transaction(() => {
    // Codes come again, and tonight's games that have ended still have their rows.
    run('DELETE FROM digital_games WHERE gameCode = ?', code);
    insertRow('digital_games', {
      id,
      playlistId: playlist.id,
      gameCode: code,
      maxCardsPerPlayer: settings.digital_game_max_cards || 2,
      createdAt: new Date().toISOString(),
    });
  });
  joinRound(beginDigitalGame({ id, code, playlistId: playlist.id, playlistName: playlist.name }));
  goLive({ way, showBingoAlert: settings.show_bingo_alert === 1 });
  way.phones.on('connection', welcomePhone);
  announce('round-changed');
};

/** Gives back whatever a start had taken before it failed, so that the next one begins from nothing. */
const abandon = async (way: PhoneWay) => {
  if (!liveGame()) return way.close();
  await endPhoneGame((game) => {
    try {
      freeSeats(game);
      run('DELETE FROM digital_games WHERE id = ?', game.id);
    } catch (error) {
      console.error('Digital game start abort error:', errorMessage(error));
    }
  });
};

const start = async (playlistId: string | null, openWay: OpenWay): Promise<StartAnswer> => {
  // Or giving back the last game's code would take this one's.
  await phoneGameEnded();
  // The console can go between the two steps of a Stop, such as by a reload.
  if (liveGame()?.over) await endPhoneGame();
  if (currentDigitalGame) {
    const { code, relayEnded } = currentDigitalGame;
    return relayEnded ? { error: RELAY_ENDED_MESSAGE } : { success: true, code, alreadyRunning: true };
  }
  const problem = gameSetupError(playlistId);
  const playlist = playlistToPlay(playlistId);
  if (problem || !playlist) return { error: problem ?? 'That playlist is gone.' };

  showLoading('Fetching unique game code from server...');
  let way: PhoneWay | undefined;
  try {
    way = await openWay(() => {
      hideLoading();
      showLoading('Establishing secure connection. Please wait...');
    });
    // Before anybody can read the code: the quickest phone is to be answered as well.
    beginGame(way, playlist);
    await revealed(await openRequestsWindow());
    // Last, so that on a laptop without a second screen it comes up in front of the others.
    if (!songsAreShown()) await showJoinScreen();
    return { success: true, code: way.code };
  } catch (error) {
    console.error('Digital game start error:', errorMessage(error));
    if (way) await abandon(way);
    const reason = errorMessage(error);
    if (!(error instanceof NoPhoneWay)) return { error: `Could not start the digital game: ${reason}` };
    return { error: reason, ...(error.connectorFailure && { connectorFailure: true }) };
  } finally {
    hideLoading();
  }
};

let starting: Promise<StartAnswer> | null = null;

/** Whether a phone game has the account's one code, or is about to have it. */
export const phoneGameHolds = (): boolean => starting !== null || currentDigitalGame !== null;

/** Done once a start that is under way has come to its end. */
export const startSettled = async () => {
  await starting?.catch(() => {});
};

/** One start at a time: a press that comes during another one's start shares its outcome. */
export const startDigitalGame = async (playlistId: string | null, openWay: OpenWay): Promise<StartAnswer> => {
  if (starting) {
    const first = await starting;
    return first.success ? { success: true, code: first.code, duplicate: true } : first;
  }
  starting = start(playlistId, openWay).finally(() => {
    starting = null;
  });
  return starting;
};
