import type { PlaylistImportAnswer, SavedAnswer } from '../transfer/answers.ts';
import { as, type LaterMessage, type LaterPush, type LaterRequest, message, push, request } from './define.ts';

/** Playlists, one-playlist export and import, the playlist editor window and its data, the list with card status, the stale-card warning, and the playlist-changed push. */
export const playlists = {
  list: request('get-playlists', as<LaterRequest>()),
  get: request('get-playlist', as<LaterRequest>()),
  delete: request('delete-playlist', as<LaterRequest>()),
  duplicate: request('duplicate-playlist', as<LaterRequest>()),
  save: request('save-playlist', as<LaterRequest>()),
  exportOne: request('export-playlist', as<(id: string) => SavedAnswer>()),
  importOne: request('import-playlist', as<() => PlaylistImportAnswer>()),
  openEditor: message('open-playlist-editor', as<LaterMessage>()),
  listWithCards: request('get-playlists-with-cards', as<LaterRequest>()),
  dismissStaleWarning: request('dismiss-stale-card-warning', as<LaterRequest>()),
  onLoadEditorData: push('load-playlist-data', as<LaterPush>()),
  onUpdated: push('playlist-updated', as<LaterPush>()),
};
