import type { Failed } from '../answers.ts';
import type {
  AcceptedPlayer,
  BingoCallRecord,
  CallVerdicts,
  CardChange,
  CardChangeAnswer,
  JoinAnswer,
  JoinScreenGame,
  PendingPlayer,
  PlayerStats,
  StartAnswer,
} from '../phone-game/answers.ts';
import type { RelayHostStatus } from '../relay/host-status.ts';
import type { RemoteCallsCommand } from '../remote/commands.ts';
import { as, push, request } from './define.ts';

/** The phone game: its state, its players, their requests to join and their calls. */
export const digital = {
  start: request('start-digital-game', as<(playlistId: string | null) => StartAnswer>()),
  reset: request(
    'reset-digital-state',
    as<
      (
        playlistId: string | null,
        options?: { keepClaimTunnel?: boolean },
      ) => { success: true; error?: undefined } | { success?: undefined; error: string }
    >(),
  ),
  isActive: request('is-digital-active', as<() => boolean>()),
  getGameCode: request('get-digital-game-code', as<() => string | null>()),
  getRelayStatus: request('get-relay-host-status', as<() => RelayHostStatus>()),
  openRequestsWindow: request('open-requests-window', as<() => { success: true; error?: undefined } | Failed>()),
  approvePlayer: request('approve-player', as<(answer: { playerId: string; approve: boolean }) => JoinAnswer>()),
  getPendingPlayers: request('get-pending-players', as<() => PendingPlayer[]>()),
  /** How many players wait in a window that the host has closed. */
  getUnseenPlayers: request('get-unseen-players', as<() => number>()),
  getPlayerStats: request('get-player-stats', as<() => PlayerStats>()),
  getPlayers: request('get-digital-players', as<() => AcceptedPlayer[]>()),
  changePlayerCards: request('change-player-cards', as<(change: CardChange) => CardChangeAnswer>()),
  removePlayer: request(
    'remove-digital-player',
    as<(player: { playerId: string }) => { success: true; error?: undefined } | Failed>(),
  ),
  getBingoCalls: request('get-bingo-calls', as<() => BingoCallRecord[]>()),
  clearBingoCalls: request('clear-bingo-calls', as<() => { success: true }>()),
  getBingoCallVerdicts: request('get-bingo-call-verdicts', as<() => CallVerdicts>()),
  sendGameOver: request('send-game-over', as<() => { success: true }>()),
  closeBroadcastWindow: request('close-digital-broadcast-window', as<() => { success: true }>()),
  toggleJoinQrOverlay: request(
    'toggle-join-qr-overlay',
    as<(show: boolean) => { success: true; error?: undefined } | Failed>(),
  ),
  onGameData: push('digital-game-data', as<(game: JoinScreenGame) => void>()),
  onNewPlayerRequest: push('new-player-request', as<(player: PendingPlayer) => void>()),
  onPlayerUpdated: push('player-updated', as<(player: { playerId: string; warning?: string }) => void>()),
  onUnseenPlayers: push('unseen-players-changed', as<(count: number) => void>()),
  onNewBingoCall: push('new-bingo-call', as<(call: BingoCallRecord) => void>()),
  onRemoveBingoCall: push('remove-bingo-call', as<(callId: string) => void>()),
  onBingoCallVerdicts: push('bingo-call-verdicts', as<(verdicts: CallVerdicts) => void>()),
  onPauseGame: push('pause-game', as<() => void>()),
  onRemoteCallsCommand: push('remote-calls-command', as<(command: RemoteCallsCommand) => void>()),
  /** Whether a phone game is live, and its code while it is. */
  onActiveChanged: push('digital-active-changed', as<(active: boolean, code: string | null) => void>()),
  onRelayStatus: push('relay-host-status', as<(status: RelayHostStatus) => void>()),
};
