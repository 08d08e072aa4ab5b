import { as, type LaterPush, type LaterRequest, push, request } from './define.ts';

/** The media library: songs, adding files and folders with progress pushes, full paths, the missing-file check and its repairs, genres, library export and import. */
export const videos = {
  list: request('get-videos', as<LaterRequest>()),
  get: request('get-video', as<LaterRequest>()),
  add: request('add-videos', as<LaterRequest>()),
  addFolders: request('add-media-folders', as<LaterRequest>()),
  listFolders: request('get-media-folders', as<LaterRequest>()),
  update: request('update-video', as<LaterRequest>()),
  deleteMany: request('delete-videos', as<LaterRequest>()),
  getFullPath: request('get-video-full-path', as<LaterRequest>()),
  checkFiles: request('check-video-files', as<LaterRequest>()),
  swapFile: request('swap-video-file', as<LaterRequest>()),
  applyMatch: request('apply-video-match', as<LaterRequest>()),
  applyRepairs: request('apply-video-repairs', as<LaterRequest>()),
  revertMatch: request('revert-video-match', as<LaterRequest>()),
  getGenres: request('get-genres', as<LaterRequest>()),
  addGenre: request('add-genre', as<LaterRequest>()),
  exportLibrary: request('export-library', as<LaterRequest>()),
  importLibrary: request('import-library', as<LaterRequest>()),
  onAddProgress: push('add-videos-progress', as<LaterPush>()),
};
