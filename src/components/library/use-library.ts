import { useCallback, useState } from 'react';
import type { MediaFolder } from '../../../lib/common/library/media-folders.ts';
import type { Genre, Song } from '../../../lib/common/library/song.ts';

/** The songs, genres and folders that the library's screen shows, and how they are read anew. */
export const useLibrary = () => {
  const [songs, setSongs] = useState<readonly Song[]>([]);
  const [isRead, setIsRead] = useState(false);
  const [genres, setGenres] = useState<readonly Genre[]>([]);
  /** Null until they are known. */
  const [folders, setFolders] = useState<readonly MediaFolder[] | null>(null);
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set());

  /** Never fails: a list that can't be read stays as it was. */
  const reload = useCallback(async () => {
    try {
      const [songs, genres] = await Promise.all([coreAPI.videos.list(), coreAPI.videos.getGenres()]);
      setSongs(songs ?? []);
      setGenres(genres ?? []);
      setIsRead(true);
      setSelected(new Set());
    } catch (error) {
      console.error('The library could not be read:', error);
    }
  }, []);

  const reloadFolders = useCallback(() => {
    coreAPI.videos.listFolders().then(
      (folders) => setFolders(folders ?? []),
      () => setFolders([]),
    );
  }, []);

  return {
    songs,
    isEmpty: isRead && songs.length === 0,
    genres,
    folders,
    selected,
    setSelected,
    reload,
    reloadFolders,
  };
};

export type Library = ReturnType<typeof useLibrary>;
