import type { MediaToAdd } from '../library/import.ts';
import type { FoldersToAdd, PickedFolders } from '../library/media-folders.ts';
import { as, type LaterRequest, request } from './define.ts';

/** Native pickers for folders, media files, sounds and pictures, and the lists of media to add. */
export const dialogs = {
  selectDirectory: request('select-directory', as<LaterRequest>()),
  selectVideoFile: request('select-video-file', as<LaterRequest>()),
  selectAudioFile: request('select-audio-file', as<LaterRequest>()),
  selectSoundFile: request('select-sound-file', as<LaterRequest>()),
  selectImage: request('dialog:select-image', as<LaterRequest>()),
  listMediaToAdd: request('list-media-to-add', as<() => MediaToAdd>()),
  listMediaFoldersToAdd: request('list-media-folders-to-add', as<() => FoldersToAdd>()),
  selectMediaFolders: request('select-media-folders', as<(folders: readonly string[]) => PickedFolders>()),
};
