/** One import of songs runs at a time; this is said wherever a second one is asked for. */
export const IMPORT_BUSY_MESSAGE = 'Songs are still being added. Wait for that to finish, then try again.';

/** What became of the files of one import. A label is a file's place in the library. */
export interface MediaImportCounts {
  added: number;
  /** Files whose name is a song's already. */
  duplicates: number;
  /** Files whose length could not be read. */
  unreadable: number;
  unreadableFiles: string[];
  errored: number;
  erroredFiles: string[];
  /** Added songs whose file name told no artist. */
  needsArtist: number;
  /** Duplicates that are another file than the one their song plays. */
  differentFiles: string[];
  /** Files too deep in the library, or in a hidden folder. */
  unreachable: number;
  outside: number;
  /** Demo Night songs that play the host's own file from now on, a different one. */
  replacedDemo: string[];
  /** Files left alone because the media library folder changed during the import. */
  stopped: number;
}

export const newImportCounts = (): MediaImportCounts => ({
  added: 0,
  duplicates: 0,
  unreadable: 0,
  unreadableFiles: [],
  errored: 0,
  erroredFiles: [],
  needsArtist: 0,
  differentFiles: [],
  unreachable: 0,
  outside: 0,
  replacedDemo: [],
  stopped: 0,
});

export interface ImportProgress extends Pick<MediaImportCounts, 'added' | 'duplicates' | 'unreadable' | 'errored'> {
  processed: number;
  total: number;
}

export interface CreatedPlaylist {
  id: string;
  name: string;
  songs: number;
}

export interface FolderOutcome extends MediaImportCounts {
  /** In the order of their folders. */
  playlists: CreatedPlaylist[];
  /** Folders whose songs are in the library but whose playlist could not be written. */
  playlistsFailed: string[];
  /** Folders that gave no song. */
  empty: string[];
}

export const newFolderOutcome = (): FolderOutcome => ({
  ...newImportCounts(),
  playlists: [],
  playlistsFailed: [],
  empty: [],
});

/** The answer while another import runs; it carries every count and list, all empty. */
export interface ImportBusy extends FolderOutcome {
  success: false;
  busy: true;
  message: string;
}

export type AddMediaAnswer = (MediaImportCounts & { busy?: undefined }) | ImportBusy;

export type AddFoldersAnswer =
  | (FolderOutcome & { success: true })
  | (FolderOutcome & { success: false; busy?: undefined; message: string })
  | ImportBusy;

/** A list of the library folder that could not be given. */
export type NoLibraryList =
  { success: false; reason: 'no-library' } | { success: false; reason: 'error'; message: string };

/** A file lying directly in the media library folder. */
export interface LooseFile {
  name: string;
  /** A song has this name already. */
  inLibrary: boolean;
  path: string;
}

export type MediaToAdd = { success: true; libraryDir: string; files: LooseFile[] } | NoLibraryList;
