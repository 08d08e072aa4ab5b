import { History, MonitorCheck, Settings, Smartphone } from 'lucide-react';
import { useEffect } from 'react';
import { useStore } from 'zustand';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { Button, Screen } from '../../ui/index.ts';
import type { ChecklistFacts } from './checklist/checklist-steps.ts';
import { PreGameChecklist } from './checklist/pre-game-checklist.tsx';
import { PlayDialogs } from './play-dialogs.tsx';
import { openDialog, openSettings, playStore } from './play-store.ts';

const readSettings = () =>
  coreAPI.settings.getGame().then(
    (settings) => playStore.setState({ settings }),
    (error) => console.error('The game settings could not be read:', errorMessage(error)),
  );

const useChecklistFacts = (): ChecklistFacts => {
  const state = useStore(playStore);
  return {
    tab: state.checklistTab,
    playerPassOn: state.playerPassOn,
    hasVenues: state.venues.length > 0,
    selectedVenueId: state.selectedVenueId,
    gridFilter: state.gridFilter,
    selectedPlaylistId: state.selectedPlaylistId,
    queueLength: 0,
    playlist: state.playlists.find(({ id }) => id === state.selectedPlaylistId) ?? null,
    settings: state.settings,
    gameWindowOpen: state.gameWindowOpen,
    digitalActive: state.digitalActive,
    claimUrl: state.claimUrl,
    projectorQr: state.projectorQr,
    gameStarted: false,
    manualTicks: state.manualTicks,
  };
};

const nothing = () => {};

/** Where the host runs a night. So far it opens its dialogs. */
export const PlayGameScreen = () => {
  const facts = useChecklistFacts();
  useEffect(() => {
    readSettings();
    return coreAPI.settings.onGameSettingsUpdated(readSettings);
  }, []);

  return (
    <Screen
      title="Play Game"
      actions={
        <>
          <Button size="compact" icon={Settings} onClick={() => openSettings('display')}>
            Game Settings
          </Button>
          <Button size="compact" icon={MonitorCheck} onClick={() => openDialog('screens')}>
            Screen Check
          </Button>
          <Button size="compact" icon={Smartphone} onClick={() => openDialog('remote')}>
            Remote
          </Button>
          <Button size="compact" icon={History} onClick={() => openDialog('history')}>
            History
          </Button>
        </>
      }
    >
      <PreGameChecklist
        facts={facts}
        onTabChange={(checklistTab) => playStore.setState({ checklistTab })}
        onToggleTick={(step) =>
          playStore.setState(({ manualTicks }) => ({ manualTicks: { ...manualTicks, [step]: !manualTicks[step] } }))
        }
        actions={{
          venue: nothing,
          grid: nothing,
          playlist: nothing,
          pattern: () => openDialog('pattern'),
          cards: nothing,
          printed: nothing,
          settings: () => openSettings('display'),
          digital: nothing,
          claim: () => openDialog('claim'),
          window: nothing,
          joinQr: nothing,
          start: nothing,
        }}
        onScreenCheck={() => openDialog('screens')}
      />
      <PlayDialogs />
    </Screen>
  );
};
