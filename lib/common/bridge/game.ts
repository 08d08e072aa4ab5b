import type { BingoIndicatorSummary } from '../game/close-to-bingo.ts';
import type { PatternCheck } from '../game/patterns.ts';
import type { ProjectorMessage } from '../game/projector-messages.ts';
import type { PlayedSong, QueuedSong, SongToRecord } from '../game/songs.ts';
import type { CallCheckAnswer } from '../phone-game/answers.ts';
import { as, message, push, request } from './define.ts';

/** The game: the window that the room sees, the queue, and the checks of a call. */
export const game = {
  startWindow: request('start-game-window', as<() => void>()),
  stopWindow: request('stop-game-window', as<() => { success: true }>()),
  sendToWindow: message('send-to-game-window', as<(message: ProjectorMessage) => void>(), ['channel', 'data']),
  onWindowClosed: push('game-window-closed', as<() => void>()),
  /** In the order of play. */
  getQueue: request('get-current-queue', as<() => QueuedSong[]>()),
  /** The newest first. */
  getPlayed: request('get-current-played', as<() => PlayedSong[]>()),
  /** Begins a round: no song queued, none played. */
  clearTables: request('clear-game-tables', as<() => { success: true }>()),
  populateQueue: request('populate-queue-from-playlist', as<(playlistId: string) => { success: true }>()),
  /** Takes the queue's own id, not the song's. */
  removeFromQueue: request('remove-from-queue', as<(id: string) => void>()),
  addToPlayed: request(
    'add-to-played',
    as<(song: SongToRecord) => { success: true; error?: undefined } | { success?: undefined; error: string }>(),
  ),
  /** Replaces the queue; every song gets a new id in it. */
  syncQueue: request('sync-queue', as<(songs: readonly Omit<QueuedSong, 'id'>[]) => { success: true }>()),
  songPlayed: message('song-played', as<(videoId: string) => void>()),
  preloadBroadcastFirst: message('preload-broadcast-first', as<() => void>()),
  checkBingo: request(
    'check-bingo',
    as<(call: { callId: string; playerId: string; cardNumber: number }) => CallCheckAnswer>(),
  ),
  /** Judges a card and records nothing. */
  checkCardPattern: request('check-card-pattern', as<(check: PatternCheck) => boolean>()),
  /** What was worked out last; a push follows in any case. */
  getBingoIndicator: request('get-bingo-indicator', as<() => BingoIndicatorSummary | null>()),
  onBingoIndicatorChanged: push('bingo-indicator-changed', as<(summary: BingoIndicatorSummary | null) => void>()),
  recordHistory: request('record-game-history', as<(playlistId: string) => { success: true; id: string }>()),
  onShowLoading: push('show-loading', as<(notice: { message?: string }) => void>()),
  onHideLoading: push('hide-loading', as<() => void>()),
};
