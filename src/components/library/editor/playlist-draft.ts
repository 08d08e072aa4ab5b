import type { PlaylistEditorData, PlaylistSave } from '../../../../lib/common/library/playlist.ts';
import type { Song } from '../../../../lib/common/library/song.ts';

/** A song of the playlist being built. */
export interface Entry {
  /** Tells it from another entry of the same song. */
  readonly key: string;
  readonly videoId: string;
  /** In seconds. */
  readonly startTime: number;
  /** Absent when the library has no such song any more; the playlist keeps it. */
  readonly videoInfo?: Song | undefined;
}

/** The playlist as the host has it on screen; nothing is written before it is saved whole. */
export interface PlaylistDraft {
  readonly isEdit: boolean;
  readonly id: string | null;
  readonly name: string;
  /** Neither shown nor changed here; they go back as they came. */
  readonly isRandomized: number;
  readonly digitalGameCode: string | null;
  /** In the order in which they are saved, which is not the one shown. */
  readonly entries: readonly Entry[];
}

export const draftOf = ({ isEdit, playlist }: PlaylistEditorData): PlaylistDraft => ({
  isEdit,
  id: playlist?.id ?? null,
  name: playlist?.name ?? '',
  isRandomized: playlist?.isRandomized ?? 0,
  digitalGameCode: playlist?.digital_game_code ?? null,
  entries: (playlist?.videos ?? []).map(({ id, videoId, startTime }) => ({
    key: id,
    videoId,
    startTime: startTime ?? 0,
  })),
});

export const withSongs = (entries: readonly Entry[], songs: readonly Song[]): readonly Entry[] => [
  ...entries,
  ...songs.map((song) => ({ key: song.id, videoId: song.id, startTime: 0, videoInfo: song })),
];

export const withWording = (entries: readonly Entry[], songs: ReadonlyMap<string, Song | undefined>) =>
  entries.map((entry) => ({ ...entry, videoInfo: entry.videoInfo ?? songs.get(entry.videoId) }));

/** A start beyond the end of the song is its beginning, as it will be when it plays. */
export const withStartTime = (entries: readonly Entry[], videoId: string, startTime: number): readonly Entry[] =>
  entries.map((entry) => {
    if (entry.videoId !== videoId) return entry;
    return { ...entry, startTime: startTime < (entry.videoInfo?.duration || Number.POSITIVE_INFINITY) ? startTime : 0 };
  });

export const titleOf = ({ videoId, videoInfo }: Entry): string => videoInfo?.title ?? videoId;

/** Why the playlist can't be saved yet, or null. */
export const whatIsMissing = ({ name, entries }: PlaylistDraft): string | null => {
  if (!name.trim()) return 'Playlist name is required.';
  return entries.length === 0 ? 'Add at least one song.' : null;
};

export const saveOf = ({ name, entries, ...draft }: PlaylistDraft): PlaylistSave => ({
  ...draft,
  name: name.trim(),
  videos: entries.map(({ key, ...song }) => song),
});

const contentOf = ({ name, entries }: PlaylistDraft): string =>
  JSON.stringify([name.trim(), entries.map(({ videoId, startTime }) => [videoId, startTime])]);

/** Whether a save would change the playlist. */
export const isChanged = (draft: PlaylistDraft, stored: PlaylistDraft): boolean =>
  contentOf(draft) !== contentOf(stored);
