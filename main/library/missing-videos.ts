import { readLibrary } from '../../lib/library/read-library.ts';
import { SongNames } from './song-names.ts';
import { videoFullPath } from './song-paths.ts';

/** The file names of those whose song has no file here; one that is no song's may lie anywhere in the library. */
export const missingVideos = (library: string, filenames: readonly string[]): Promise<string[]> => {
  const names = new SongNames();
  const needed = filenames.map((name) => ({ name, path: videoFullPath(names.findVideoByName(name)) }));
  return readLibrary('missingFiles', [library, needed]);
};
