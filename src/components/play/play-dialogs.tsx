/*
 * Mounts the dialogs of the Play Game screen side by side and opens them from `playStore`. The
 * store holds a single `dialog` name, so of those that go through `openState` at most one is open.
 * `CheckWinnerDialog` gets no props from here, and the tunnel failure has a field of its own, so
 * it can appear over another dialog.
 */
import { useStore } from 'zustand';
import { CheckWinnerDialog } from './check-winner/check-winner-dialog.tsx';
import { ClaimPageDialog } from './dialogs/claim-page/claim-page-dialog.tsx';
import { GameHistoryDialog } from './dialogs/game-history/game-history-dialog.tsx';
import { GameSettingsDialog } from './dialogs/game-settings/game-settings-dialog.tsx';
import { MobileRemoteDialog } from './dialogs/mobile-remote/mobile-remote-dialog.tsx';
import { ScreenCheckDialog } from './dialogs/screen-check/screen-check-dialog.tsx';
import { TunnelFailureDialog } from './dialogs/tunnel-failure/tunnel-failure-dialog.tsx';
import { WhoPlayedDialog } from './dialogs/who-played/who-played-dialog.tsx';
import { playEngine } from './play-engine.ts';
import { closeDialog, openDialog, type PlayDialog, playStore, tickStep } from './play-store.ts';
import { SetWinningPatternDialog } from './winning-pattern/set-winning-pattern-dialog.tsx';

/** Every dialog that the Play Game screen opens. */
export const PlayDialogs = () => {
  const { dialog, settingsTab, tunnelFailure } = useStore(playStore);
  const openState = (name: PlayDialog) => ({
    open: dialog === name,
    // Closing passes the name along, so the store is told which dialog is meant and not merely
    // that one closes.
    onOpenChange: (open: boolean) => (open ? openDialog(name) : closeDialog(name)),
  });
  return (
    <>
      <CheckWinnerDialog />
      <GameSettingsDialog
        {...openState('settings')}
        initialTab={settingsTab}
        onSaved={() => {
          // Saving ticks the checklist step and has the engine load the clip settings again, as it
          // would otherwise go on with those it read before.
          tickStep('settings');
          playEngine.loadClipSettings();
        }}
      />
      <SetWinningPatternDialog {...openState('pattern')} />
      <ScreenCheckDialog {...openState('screens')} />
      <MobileRemoteDialog {...openState('remote')} />
      <GameHistoryDialog {...openState('history')} />
      <WhoPlayedDialog {...openState('attendance')} gameHistoryId={playEngine.gameHistoryId} />
      <ClaimPageDialog {...openState('claim')} />
      <TunnelFailureDialog detail={tunnelFailure} onClose={() => playStore.setState({ tunnelFailure: null })} />
    </>
  );
};
