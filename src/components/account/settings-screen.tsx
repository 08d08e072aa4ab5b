import { Screen } from '../../ui/index.ts';
import { DemoNightCard } from '../demo-night/demo-night-card.tsx';
import { BroadcastDisplay } from './broadcast-display.tsx';
import { MediaFiles } from './media-files.tsx';
import { PlayerPasses } from './player-passes.tsx';

export const SettingsScreen = () => (
  <Screen title="Settings" description="Media files and broadcast display styling">
    <MediaFiles />
    <DemoNightCard inSettings />
    <PlayerPasses />
    <BroadcastDisplay />
  </Screen>
);
