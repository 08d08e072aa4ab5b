import type { MediaToAdd } from '../library/import.ts';
import type { FoldersToAdd, PickedFolders } from '../library/media-folders.ts';
import type { PickedFiles } from '../system/picked-files.ts';
import { as, request } from './define.ts';

/** The system's choosers, and lists of the media that can be added. */
export const dialogs = {
  selectDirectory: request('select-directory', as<() => PickedFiles>()),
  selectVideoFile: request('select-video-file', as<() => PickedFiles>()),
  selectAudioFile: request('select-audio-file', as<() => PickedFiles>()),
  selectSoundFile: request('select-sound-file', as<() => PickedFiles>()),
  selectImage: request('dialog:select-image', as<() => PickedFiles>()),
  listMediaToAdd: request('list-media-to-add', as<() => MediaToAdd>()),
  listMediaFoldersToAdd: request('list-media-folders-to-add', as<() => FoldersToAdd>()),
  selectMediaFolders: request('select-media-folders', as<(folders: readonly string[]) => PickedFolders>()),
};
