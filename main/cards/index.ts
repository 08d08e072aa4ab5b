import { handle } from '../shell/channels.ts';
import { generateCardsForPlaylist } from './generate.ts';
import { playlistsWithCards, updatePlaylistGrid } from './playlists.ts';
import { cardSettings, saveCardSettings } from './settings.ts';

export { withCurrentSongTextAll } from './current-songs.ts';
export { deckChanged, onDeckChange } from './deck-changes.ts';
export { generateCardsForPlaylist } from './generate.ts';

export const registerCards = () => {
  handle('get-card-generation-settings', cardSettings);
  handle('update-card-generation-settings', (_caller, settings) => saveCardSettings(settings));
  handle('get-playlists-with-cards', playlistsWithCards);
  handle('update-playlist-grid', (_caller, { playlistId, gridSize, hasFreeSpace }) =>
    updatePlaylistGrid(playlistId, gridSize, hasFreeSpace),
  );
  handle('generate-cards', (_caller, { playlistId, gridSize, hasFreeSpace }) =>
    generateCardsForPlaylist(playlistId, gridSize, hasFreeSpace),
  );
};
