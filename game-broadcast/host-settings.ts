import type { DisplaySettings } from '../lib/common/account/settings.ts';
import type { GameSettings } from '../lib/common/game/settings.ts';
import type { PlayedSong } from '../lib/common/game/songs.ts';

/** The window's own copies of what the host has set and played. Messages change them before the first read, too. */
export const copies: {
  gameSettings: Readonly<Partial<GameSettings>>;
  displaySettings: Readonly<Partial<DisplaySettings>>;
  /** The newest first. */
  playedSongs: readonly PlayedSong[];
} = { gameSettings: {}, displaySettings: {}, playedSongs: [] };

export const readGameSettings = async () => {
  copies.gameSettings = await coreAPI.getGameSettings();
};

export const readPlayedSongs = async () => {
  copies.playedSongs = await coreAPI.getCurrentPlayed();
};

export const readEverything = async () => {
  await readGameSettings();
  copies.displaySettings = await coreAPI.getDisplaySettings();
  await readPlayedSongs();
};

export const changeGameSettings = (changes: Partial<GameSettings> = {}) => {
  copies.gameSettings = { ...copies.gameSettings, ...changes };
};

export const changeDisplaySettings = (changes: Partial<DisplaySettings> = {}) => {
  copies.displaySettings = { ...copies.displaySettings, ...changes };
};
