/*
 * Binds the channel names a page asks for to the functions that do the work on players, their
 * Passes, wins and attendance. Requests come in through `handle`, and most callbacks drop the
 * caller and hand the payload on unchanged. No callback looks at the Player Passes switch, so
 * refusing while it is off is left to the functions behind them. The switch itself is read and set
 * here, and a change is announced to listeners elsewhere.
 */
import { generalSettings, playerIdentityEnabled } from '../account/index.ts';
import { run } from '../database/index.ts';
import { announce } from '../events.ts';
import { chooseSaveFile, handle } from '../shell/index.ts';
import { exportMailingList } from './mailing-list.ts';
import { addPass, listPasses, passDetail, removePass, restorePass, setConsent, updatePass } from './passes.ts';
import { listGameAttendance, setGameAttendance } from './who-played.ts';
import { attributeWin, recordManualWin } from './wins.ts';

export { hostedPassUrl, hostedProbe, refreshHostedReachable } from './hosted-pass.ts';

/** Turning it off keeps every record there is. What runs only with Player Passes listens. */
const setPlayerIdentity = (enabled: boolean) => {
  run('UPDATE general_settings SET player_identity_enabled = ? WHERE id = ?', enabled ? 1 : 0, generalSettings().id);
  // Read back after the write, so that the announcement and the answer both carry the stored state
  // and not just the one asked for.
  const isOn = playerIdentityEnabled();
  announce('player-passes-switched', isOn);
  return { success: true as const, enabled: isOn };
};

export const registerPlayers = () => {
  handle('get-player-identity-enabled', playerIdentityEnabled);
  handle('set-player-identity-enabled', (_caller, enabled) => setPlayerIdentity(enabled));
  handle('get-player-passes', (_caller, options) => listPasses(options));
  handle('get-player-pass', (_caller, id) => passDetail(id));
  handle('add-player-pass', (_caller, pass) => addPass(pass));
  handle('update-player-pass', (_caller, pass) => updatePass(pass));
  handle('delete-player-pass', (_caller, id) => removePass(id));
  handle('restore-player-pass', (_caller, id) => restorePass(id));
  handle('set-player-consent', (_caller, consent) => setConsent(consent));
  // The chooser is handed over as a function, so the export can refuse before a dialog opens, and
  // the dialog belongs to the window that asked.
  handle('export-player-consents', ({ window }) => exportMailingList((chooser) => chooseSaveFile(window, chooser)));
  handle('record-manual-win', (_caller, win) => recordManualWin(win));
  handle('attribute-win', (_caller, credit) => attributeWin(credit));
  handle('list-game-attendance', (_caller, gameHistoryId) => listGameAttendance(gameHistoryId));
  handle('set-game-attendance', (_caller, players) => setGameAttendance(players));
};
