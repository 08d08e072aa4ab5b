import { handle } from '../shell/channels.ts';
import { generateCardsForPlaylist } from './generate.ts';
import { cardSettings, saveCardSettings } from './settings.ts';

export { withCurrentSongTextAll } from './current-songs.ts';
export { onDeckChange } from './deck-changes.ts';
export { generateCardsForPlaylist } from './generate.ts';

export const registerCards = () => {
  handle('get-card-generation-settings', cardSettings);
  handle('update-card-generation-settings', (_caller, settings) => saveCardSettings(settings));
  handle('generate-cards', (_caller, { playlistId, gridSize, hasFreeSpace }) =>
    generateCardsForPlaylist(playlistId, gridSize, hasFreeSpace),
  );
};
