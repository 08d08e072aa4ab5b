import { Screen } from '../../ui/index.ts';
import { DemoNightCard } from '../demo-night/demo-night-card.tsx';
import { BroadcastDisplay } from './broadcast-display.tsx';
import { MediaFiles } from './media-files.tsx';
import { PlayerPasses } from './player-passes.tsx';
import { useSettingsGuard } from './use-settings.ts';

export const SettingsScreen = () => {
  useSettingsGuard();
  return (
    <Screen title="Settings" description="Media files and broadcast display styling">
      <MediaFiles />
      <DemoNightCard inSettings />
      <PlayerPasses />
      <BroadcastDisplay />
    </Screen>
  );
};
