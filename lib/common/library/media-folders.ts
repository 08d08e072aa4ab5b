import type { NoLibraryList } from './import.ts';

/** A folder of the library and the songs whose files lie in it, by file name. */
export interface MediaFolder {
  folder: string;
  files: string[];
}

/** A folder that can be added whole. */
export interface FolderToAdd {
  folder: string;
  /** Its last part. */
  name: string;
  /** 1 for a folder directly in the media library folder. */
  depth: number;
  /** How many songs lie directly in it; those of the folders below are theirs. */
  files: number;
}

export type FoldersToAdd =
  | {
      success: true;
      folders: FolderToAdd[];
      /** The library holds more folders than are listed. */
      truncated: boolean;
    }
  | NoLibraryList;

/** What adding a folder would make. */
export interface FolderDescription {
  folder: string;
  name: string;
  files: number;
  /** A playlist of this name exists, in whatever case. */
  playlistExists: boolean;
  /** What the folder's playlist would be called. */
  newPlaylistName: string;
}

export interface PickedFolders {
  /** None of the folders can be added. */
  canceled: boolean;
  folders: FolderDescription[];
}
