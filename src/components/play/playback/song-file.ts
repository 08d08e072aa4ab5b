import { isAudioFile } from '../../../../lib/common/library/song.ts';

export interface SongFile {
  readonly path: string;
  readonly url: string;
  readonly isAudio: boolean;
}

/** Where a song's file lies now; null when the library doesn't know. */
export const findSongFile = async (videoId: string): Promise<SongFile | null> => {
  const path = await coreAPI.videos.getFullPath(videoId);
  if (!path) return null;
  return { path, url: await coreAPI.system.getFileURL(path), isAudio: isAudioFile(path) };
};

/** A picture of the host's to lay over the video; null when there is none to show. */
export const pictureUrl = async (path: string | null): Promise<string | null> =>
  path ? coreAPI.system.getFileURL(path).catch(() => null) : null;
