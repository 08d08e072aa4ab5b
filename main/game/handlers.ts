/*
 * Connects the pages' requests about playlists, settings and game history to the code that answers
 * them, and reacts to events from elsewhere in the program. Claimants are recounted when
 * participation changes, a milestone is noted when the game window opens, and saved settings are
 * passed on to the windows.
 */
import { noteMilestone } from '../account/index.ts';
import { selectedTransport } from '../configuration/index.ts';
import { on, onceATurn } from '../events.ts';
import { handle, push } from '../shell/index.ts';
import { gameBroadcastWindow, mainWindow } from '../windows/index.ts';
import { deletePlaylist } from './delete-playlist.ts';
import { registerHistory } from './history-handlers.ts';
import { demoLoaded } from './milestones.ts';
import { countClaimants } from './paper-players.ts';
import { gameSettings, saveGameSettings } from './settings.ts';

export const registerGame = () => {
  registerHistory();
  handle('delete-playlist', (_caller, id, options) => deletePlaylist(id, options));
  // The transport comes from the configuration and is added last, so it wins over a setting of the
  // same name.
  handle('get-game-settings', () => ({ ...gameSettings(), digital_transport: selectedTransport() }));
  handle('update-game-settings', (_caller, changes) => saveGameSettings(changes));

  on('participation-changed', onceATurn(countClaimants));
  on('game-window-opened', () => noteMilestone('game_window_opened', { demo: demoLoaded() }));
  // The broadcast window is sent the new artist and title values themselves, while the main window
  // is only told that something was saved.
  on('game-settings-saved', ({ after }) => {
    push(gameBroadcastWindow(), 'update-artist-title-settings', {
      display_artist_and_title: after.display_artist_and_title,
      display_artist_title_after_delay: after.display_artist_title_after_delay,
      display_artist_title_delay: after.display_artist_title_delay,
      display_artist_and_title_location: after.display_artist_and_title_location,
      display_artist_option: after.display_artist_option,
    });
    push(mainWindow(), 'game-settings-updated');
  });
};
