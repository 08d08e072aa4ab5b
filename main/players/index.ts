import { generalSettings, playerIdentityEnabled } from '../account/index.ts';
import { run } from '../database/index.ts';
import { handle } from '../shell/index.ts';
import { recordManualWin } from './manual-win.ts';

export { hostedPassUrl, hostedProbe, refreshHostedReachable } from './hosted-pass.ts';

/** Turning it off keeps every record there is. */
const setPlayerIdentity = (enabled: boolean) => {
  run('UPDATE general_settings SET player_identity_enabled = ? WHERE id = ?', enabled ? 1 : 0, generalSettings().id);
  return { success: true as const, enabled: playerIdentityEnabled() };
};

export const registerPlayers = () => {
  handle('get-player-identity-enabled', playerIdentityEnabled);
  handle('set-player-identity-enabled', (_caller, enabled) => setPlayerIdentity(enabled));
  handle('record-manual-win', (_caller, win) => recordManualWin(win));
  handle('get-claim-url', () => null);
  handle('start-claim-tunnel', () => ({
    success: false as const,
    error: 'The claim page is not in this version yet.',
  }));
  handle('toggle-claim-qr-overlay', (_caller, show) =>
    show ? { success: false as const, error: 'Open the claim page first' } : { success: true as const },
  );
  handle('list-game-attendance', () => ({
    success: false as const,
    error: 'Recording who played is not in this version yet.',
  }));
};
