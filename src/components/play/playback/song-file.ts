/*
 * Asks the core where a song's file lies and turns the answer into what a player needs; a failed
 * call comes out as null or false, so callers need no catch.
 */
import { isAudioFile } from '../../../../lib/common/library/song.ts';

export interface SongFile {
  readonly path: string;
  readonly url: string;
  readonly isAudio: boolean;
}

/** Where a song's file lies now; null when nobody knows. */
export const findSongFile = async (videoId: string): Promise<SongFile | null> => {
  try {
    const path = await coreAPI.videos.getFullPath(videoId);
    // The address is awaited inside the try, so its failure also ends as null.
    return path ? { path, url: await coreAPI.system.getFileURL(path), isAudio: isAudioFile(path) } : null;
  } catch (error) {
    console.error("A song's file was not found:", error);
    return null;
  }
};

export const isFileThere = (path: string): Promise<boolean> => coreAPI.system.checkFileExists(path).catch(() => false);
