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
    return path ? { path, url: await coreAPI.system.getFileURL(path), isAudio: isAudioFile(path) } : null;
  } catch (error) {
    console.error("A song's file was not found:", error);
    return null;
  }
};

/** A picture of the host's to lay over the video; null when there is none to show. */
export const pictureUrl = async (path: string | null): Promise<string | null> =>
  path ? coreAPI.system.getFileURL(path).catch(() => null) : null;
