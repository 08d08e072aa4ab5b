/** Games on players' phones: from the host's press to the last song. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { announce, type GameSettingsSave, on, onceATurn } from '../events.ts';
import { handle, listen, push } from '../shell/index.ts';
import { drainSyncOutbox } from '../sync/index.ts';
import {
  bingoCallsWindow,
  closeClaimScreen,
  closeJoinScreen,
  joinScreen,
  noteCallsListed,
  openBingoCallsWindow,
  openRequestsWindow,
} from '../windows/index.ts';
import { answerJoinRequest } from './answer-join.ts';
import { answerCallVerdicts, forgetCallVerdicts, pushCallVerdicts } from './call-verdicts.ts';
import { clearBingoCalls, clearUnlessWaiting, waitingCalls } from './calls.ts';
import { checkBingo } from './check-call.ts';
import { endPhoneGame, sendGameOver } from './end.ts';
import { joinQr } from './join-qr.ts';
import { openGameCode } from './live-game.ts';
import { acceptedPlayers, changePlayerCards, pendingPlayers, playerStats, removePlayer } from './manage-players.ts';
import { toggleQrOverlay } from './qr-overlay.ts';
import { qrPicture } from './qr-picture.ts';
import { tellPhonesOfPattern, tellPhonesOfSettings } from './settings-saved.ts';
import { songPlayed } from './song-played.ts';
import { startDigitalGame, startSettled } from './start.ts';
import { tellUnseenPlayers, unseenPlayers } from './unseen-players.ts';
import type { OpenWay } from './way.ts';

export { callVerdicts } from './call-verdicts.ts';
export { clearBingoCalls, waitingCalls } from './calls.ts';
export { fullCleanupDigitalState, phoneGameEnded } from './end.ts';
export { type NoGameCode, releaseGameCode, takeGameCode } from './game-code.ts';
export { liveGame } from './live-game.ts';
export { attachPassToPhone } from './pass-seats.ts';
export { type QrOffer, toggleQrOverlay } from './qr-overlay.ts';
export { qrPicture } from './qr-picture.ts';
export { issuedCardsOf } from './seats.ts';
export { openSelectedWay } from './selected-way.ts';
export { phoneGameHolds } from './start.ts';
export { NoPhoneWay, type OpenWay } from './way.ts';

/**
 * The plain success answer that several handlers below share.
 */
const DONE = { success: true } as const;

/** Brings back what the host has closed: the requests, and the calls while any wait. */
const openRequests = async () => {
  if (!openGameCode()) return { success: false, error: 'No active digital game' } as const;
  // The calls window is opened first and awaited, so the requests window follows it. Without
  // waiting calls it stays closed, and one that is already open is not opened again.
  if (!bingoCallsWindow() && waitingCalls().length > 0) await openBingoCallsWindow();
  await openRequestsWindow();
  return DONE;
};

/**
 * Ends the running game, if its start has settled, and reports failure as `{ error }` instead of
 * rejecting. The playlist is used for the log line alone; it does not choose which game ends.
 */
const reset = async (playlistId: string | null, { keepClaimTunnel = false } = {}) => {
  console.log('Starting digital state reset for playlist:', playlistId);
  // The night's records are complete, and the laptop is still in the venue's network.
  drainSyncOutbox('game-end');
  try {
    // The order matters: `endPhoneGame` does not begin until `startSettled` is done. If either of
    // them rejects, `game-stopped` is not announced and the caller gets the error text.
    await startSettled();
    await endPhoneGame();
    // With `keepClaimTunnel` the game ends just the same, but those who listen for `game-stopped`
    // hear nothing and so leave running what they would stop.
    if (!keepClaimTunnel) announce('game-stopped');
    console.log('Digital state reset complete');
    return DONE;
  } catch (error) {
    return { error: errorMessage(error) };
  }
};

const followSettings = (save: GameSettingsSave) => {
  // The join screen gets a bare notice without the new values, while the phones are told from the
  // save itself.
  push(joinScreen(), 'game-settings-updated');
  tellPhonesOfSettings(save);
};

/** `openWay` is how phones reach a game that starts. */
export const registerPhoneGame = (openWay: OpenWay) => {
  // `openWay` is bound here once, so the window that asks names a playlist and has no say in how
  // phones reach the game.
  handle('start-digital-game', (_caller, playlistId) => startDigitalGame(playlistId, openWay));
  handle('send-game-over', async () => {
    await sendGameOver();
    return DONE;
  });
  handle('reset-digital-state', (_caller, playlistId, options) => reset(playlistId, options));
  // `openGameCode` gives `null` when no game is open, so this and the next channel cannot
  // disagree: one tells whether there is a code, the other which.
  handle('is-digital-active', () => openGameCode() !== null);
  handle('get-digital-game-code', openGameCode);

  handle('close-digital-broadcast-window', async () => {
    await Promise.all([closeJoinScreen(), closeClaimScreen()]);
    return DONE;
  });
  // `joinQr` is handed over as a function, not as its result. An offer made here, at registration,
  // would come before any game and hold nothing but an error.
  handle('toggle-join-qr-overlay', (_caller, show) => toggleQrOverlay(show, joinQr));
  handle('generate-qr-data-url', (_caller, text, options) => qrPicture(text, options));

  handle('open-requests-window', openRequests);
  handle('approve-player', (_caller, { playerId, approve }) => answerJoinRequest(playerId, approve));
  handle('get-pending-players', pendingPlayers);
  handle('get-unseen-players', unseenPlayers);
  handle('get-player-stats', playerStats);
  handle('get-digital-players', acceptedPlayers);
  handle('change-player-cards', (_caller, change) => changePlayerCards(change));
  handle('remove-digital-player', (_caller, player) => removePlayer(player));

  // The list is taken before the window is noted as having received it, so the note covers what is
  // returned here. Noting needs the asking window, which is why this handler reads its caller.
  handle('get-bingo-calls', ({ window }) => {
    const calls = waitingCalls();
    noteCallsListed(window);
    return calls;
  });
  handle('get-bingo-call-verdicts', ({ window }) => answerCallVerdicts(window));
  handle('check-bingo', (_caller, call) => checkBingo(call));
  handle('clear-bingo-calls', clearBingoCalls);

  listen('song-played', (_caller, videoId) => songPlayed(videoId));
  // Registered before the push below, and not wrapped in `onceATurn`: the old round's verdicts
  // should be gone by the time verdicts are pushed.
  on('round-changed', forgetCallVerdicts);
  on('round-changed', onceATurn(pushCallVerdicts));
  on('call-check-ended', clearUnlessWaiting);
  // Wrapped once and shared by the three events below. Wrapping it anew at each `on` would give
  // three independent functions, and changes that come together could tell the host's window
  // several times.
  const tellUnseen = onceATurn(tellUnseenPlayers);
  on('round-changed', tellUnseen);
  on('calls-window-changed', tellUnseen);
  on('requests-window-changed', tellUnseen);
  on('game-settings-saved', followSettings);
  on('pattern-changed', tellPhonesOfPattern);
};
