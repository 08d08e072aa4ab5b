import type { ProjectorMessage } from '../game/projector-messages.ts';
import type { CallCheckAnswer } from '../phone-game/answers.ts';
import { as, type LaterPush, type LaterRequest, message, push, request } from './define.ts';

/** The game: the window that the room sees, the queue, and the checks of a call. */
export const game = {
  startWindow: request('start-game-window', as<() => void>()),
  stopWindow: request('stop-game-window', as<() => { success: true }>()),
  sendToWindow: message('send-to-game-window', as<(message: ProjectorMessage) => void>(), ['channel', 'data']),
  onWindowClosed: push('game-window-closed', as<() => void>()),
  getQueue: request('get-current-queue', as<LaterRequest>()),
  getPlayed: request('get-current-played', as<LaterRequest>()),
  clearTables: request('clear-game-tables', as<LaterRequest>()),
  populateQueue: request('populate-queue-from-playlist', as<LaterRequest>()),
  removeFromQueue: request('remove-from-queue', as<LaterRequest>()),
  addToPlayed: request('add-to-played', as<LaterRequest>()),
  syncQueue: request('sync-queue', as<LaterRequest>()),
  songPlayed: message('song-played', as<(videoId: string) => void>()),
  preloadBroadcastFirst: message('preload-broadcast-first', as<() => void>()),
  checkBingo: request(
    'check-bingo',
    as<(call: { callId: string; playerId: string; cardNumber: number }) => CallCheckAnswer>(),
  ),
  checkCardPattern: request('check-card-pattern', as<LaterRequest>()),
  getBingoIndicator: request('get-bingo-indicator', as<LaterRequest>()),
  onBingoIndicatorChanged: push('bingo-indicator-changed', as<LaterPush>()),
  recordHistory: request('record-game-history', as<(playlistId: string) => { success: true; id: string }>()),
  onShowLoading: push('show-loading', as<LaterPush>()),
  onHideLoading: push('hide-loading', as<LaterPush>()),
};
