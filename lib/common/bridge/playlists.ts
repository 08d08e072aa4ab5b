import type { SavedAnswer } from '../answers.ts';
import type { PlaylistWithCards } from '../cards/deck.ts';
import type {
  PlaylistCopied,
  PlaylistDeletion,
  PlaylistEditorData,
  PlaylistRow,
  PlaylistSave,
  PlaylistSaved,
  PlaylistWithSongs,
} from '../library/playlist.ts';
import type { PlaylistImportAnswer } from '../transfer/answers.ts';
import { as, message, push, request } from './define.ts';

/** Playlists, their editor's window, and the state of their cards. */
export const playlists = {
  list: request('get-playlists', as<() => PlaylistRow[]>()),
  get: request('get-playlist', as<(id: string) => PlaylistWithSongs | undefined>()),
  delete: request('delete-playlist', as<(id: string, options?: { preview?: boolean }) => PlaylistDeletion>()),
  duplicate: request('duplicate-playlist', as<(copy: { id: string; newName: string }) => PlaylistCopied>()),
  save: request('save-playlist', as<(playlist: PlaylistSave) => PlaylistSaved>()),
  exportOne: request('export-playlist', as<(id: string) => SavedAnswer>()),
  importOne: request('import-playlist', as<() => PlaylistImportAnswer>()),
  openEditor: message('open-playlist-editor', as<(data: PlaylistEditorData) => void>()),
  listWithCards: request('get-playlists-with-cards', as<() => PlaylistWithCards[]>()),
  dismissStaleWarning: request('dismiss-stale-card-warning', as<(id: string) => { success: boolean }>()),
  onLoadEditorData: push('load-playlist-data', as<(data: PlaylistEditorData) => void>()),
  onUpdated: push('playlist-updated', as<() => void>()),
};
