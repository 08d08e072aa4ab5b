/** Demo Night can't be installed from here yet: this tells so, and keeps whether the host wants to hear of it. */
import type { DemoNightInstalled, DemoNightState } from '../../lib/common/demo-night/demo-night.ts';
import { generalSettings } from '../account/index.ts';
import { row, run } from '../database/index.ts';
import { handle } from '../shell/index.ts';

const hasCardsToPlay = () =>
  !!row('SELECT 1 FROM playlists WHERE is_demo = 0 AND id IN (SELECT playlistId FROM cards) LIMIT 1');

const wasDismissed = () =>
  !!row<{ demo_night_dismissed: number }>('SELECT demo_night_dismissed FROM general_settings LIMIT 1')
    ?.demo_night_dismissed;

const demoNightState = (): DemoNightState => ({
  installed: false,
  playlistId: null,
  playlistName: null,
  missingFiles: 0,
  dismissed: wasDismissed(),
  gameReady: hasCardsToPlay(),
  installing: false,
});

const dismiss = (): DemoNightState => {
  run('UPDATE general_settings SET demo_night_dismissed = 1 WHERE id = ?', generalSettings().id);
  return demoNightState();
};

const install = (): DemoNightInstalled => ({ success: false, message: 'Demo Night is not in this version yet.' });

export const registerDemoNight = () => {
  handle('demo-night-status', demoNightState);
  handle('demo-night-install', install);
  handle('demo-night-dismiss', dismiss);
};
