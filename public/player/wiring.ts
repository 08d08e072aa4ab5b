/** Every event the page listens to, on every connection it makes. The listeners of one event run in this order. */
import { BINGO_CALLED_MESSAGE } from '../../lib/common/phone-game/messages.ts';
import type { RelayRefusal } from '../../lib/common/phone-game/relay-events.ts';
import { isRecord } from '../shared/storage/read.ts';
import { hideBingoAlert, showBingoAlert } from './boxes/boxes.ts';
import { onCards } from './cards/on-cards.ts';
import { askHostAgain } from './connection/ask-host.ts';
import { showConnectionBanner, showConnectionState } from './connection/banner.ts';
import { forgetOwner, onRelayGame } from './connection/game-owner.ts';
import { startRelayWatch, stopRelayWatch } from './connection/relay-watch.ts';
import { resumeSeat } from './connection/resume.ts';
import type { PageSocket } from './connection/socket-type.ts';
import { onConnected, onDisconnected } from './connection/status.ts';
import { onGameOver } from './ending/game-over.ts';
import { onRelayRefusal } from './ending/relay-refusal.ts';
import { onRemovedByHost, onRequestPending, onRequestResponse, onResumeFailed } from './join/answers.ts';
import { onCallRefused } from './play/call-bingo.ts';
import { onPlayedHistory, onSongPlayed } from './play/songs.ts';
import { askForSettings } from './settings/ask.ts';
import { startPolling, stopPolling } from './settings/poll.ts';
import { onSettings, onUpdatePattern } from './settings/settings.ts';
import { state } from './state.ts';

const HOST_AWAY_MESSAGE = 'The host is reconnecting. Keep this page open.';

/** What the page has to ask for afresh once the host can hear it. */
const catchUp = (socket: PageSocket) => {
  // The host may have cleared the call meanwhile. If not, it says so once more.
  hideBingoAlert();
  askForSettings(socket);
  resumeSeat(socket);
};

const onHostStatus = (socket: PageSocket, online: boolean) => {
  if (!online) {
    showConnectionBanner(HOST_AWAY_MESSAGE, 0, 'info');
    return;
  }
  showConnectionState();
  if (!socket.connected) return;
  // What the phone said meanwhile is lost, and also what it said before the relay noticed the host's absence.
  if (!state.playerId) askHostAgain();
  catchUp(socket);
};

export const bindGameSocketHandlers = (socket: PageSocket) => {
  socket.on('connect', () => {
    onConnected(socket);
    catchUp(socket);
    if (state.cardsData.length > 0) startPolling();
  });
  socket.on('disconnect', (reason) => {
    onDisconnected(socket, reason);
    forgetOwner(socket);
    stopRelayWatch(socket);
    stopPolling();
  });
  socket.on('connect_error', (error) => {
    console.warn('No connection to the game:', error.message);
    showConnectionState();
    const { data } = error as Error & { data?: { code?: RelayRefusal } };
    onRelayRefusal(socket, data?.code);
  });

  socket.on('relay:host-status', (status) => onHostStatus(socket, status?.online !== false));
  socket.on('relay:game', (game) => {
    onRelayGame(socket, game);
    startRelayWatch(socket);
  });

  socket.on('settings', (settings) => isRecord(settings) && onSettings(settings));
  socket.on('update-pattern', (pattern) => isRecord(pattern) && onUpdatePattern(pattern));
  socket.on('request-pending', onRequestPending);
  socket.on('request-response', onRequestResponse);
  socket.on('resume-failed', onResumeFailed);
  socket.on('removed-by-host', onRemovedByHost);
  socket.on('played-history', onPlayedHistory);
  socket.on('cards', onCards);
  socket.on('song-played', onSongPlayed);
  socket.on('call-refused', onCallRefused);
  socket.on('bingo-called', () => showBingoAlert(`${BINGO_CALLED_MESSAGE}...`));
  socket.on('close-bingo-alert', hideBingoAlert);
  socket.on('game-over', onGameOver);
};
