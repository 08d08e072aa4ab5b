import type { Failed } from '../answers.ts';
import type { ClaimPageStarted } from '../claims/claim-page.ts';
import type { ListedPass, MailingListExported, PassChanged, PassCreated, PassFields } from '../players/pass.ts';
import type { CheckOff, CheckOffSave, CheckOffSaved } from '../players/who-played.ts';
import type { ManualWin, ManualWinRecorded } from '../players/wins.ts';
import type { DrainSummary, OrgPlayersAnswer, OutboxStatus } from '../sync/answers.ts';
import type { Broadcast, BroadcastAnswer } from '../sync/broadcast.ts';
import { as, push, request } from './define.ts';

/** Player Passes, who took part and won, and the pages where players claim their cards. */
export const players = {
  listPasses: request('get-player-passes', as<(options: { includeDeleted?: boolean }) => ListedPass[]>(), 'options'),
  addPass: request('add-player-pass', as<(pass: PassFields) => PassCreated>()),
  updatePass: request('update-player-pass', as<(pass: PassFields & { id: string }) => PassChanged>(), 'first'),
  deletePass: request('delete-player-pass', as<(passId: string) => PassChanged>()),
  restorePass: request('restore-player-pass', as<(passId: string) => PassChanged>()),
  exportConsents: request('export-player-consents', as<() => MailingListExported>()),
  isEnabled: request('get-player-identity-enabled', as<() => boolean>()),
  setEnabled: request('set-player-identity-enabled', as<(enabled: boolean) => { success: true; enabled: boolean }>()),
  recordManualWin: request('record-manual-win', as<(win: ManualWin) => ManualWinRecorded>(), 'first'),
  listGameAttendance: request('list-game-attendance', as<(gameHistoryId: string) => CheckOff>()),
  setGameAttendance: request('set-game-attendance', as<(players: CheckOffSave) => CheckOffSaved>(), 'first'),
  syncNow: request('sync-players-now', as<() => DrainSummary>()),
  syncStatus: request('get-sync-status', as<() => OutboxStatus>()),
  orgPlayers: request('get-org-players', as<() => OrgPlayersAnswer>()),
  pushBroadcast: request('pass-push-broadcast', as<(notification: Broadcast) => BroadcastAnswer>()),
  getClaimUrl: request('get-claim-url', as<() => string | null>()),
  startClaimTunnel: request('start-claim-tunnel', as<() => ClaimPageStarted>()),
  stopClaimTunnel: request('stop-claim-tunnel', as<() => { success: true }>()),
  toggleClaimQrOverlay: request(
    'toggle-claim-qr-overlay',
    as<(show: boolean) => { success: true; error?: undefined } | Failed>(),
  ),
  /** Where players claim their cards now, and whether a phone game gives that address. */
  onClaimServerInfo: push(
    'claim-server-info',
    as<(info: { url: string | null; viaGame?: boolean; error?: string }) => void>(),
  ),
  /** What the claim screen shows the room; no picture when the code could not be drawn. */
  onClaimPageData: push('claim-page-data', as<(page: { url: string; qrDataUrl: string | null }) => void>()),
};
