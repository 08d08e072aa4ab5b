import { SONG_DETAILS } from '../library/song-columns.ts';
import { type ExportFacts, isRow, type Row } from './configuration-file.ts';

const SONG_KEYS = ['id', ...SONG_DETAILS, 'eqGains', 'updatedAt'];

/** A song as it travels with a playlist. A Demo Night song has no folder: every computer downloads its own. */
export const travellingSong = (song: Row): Row => ({
  ...Object.fromEntries(SONG_KEYS.map((key) => [key, song[key] ?? null])),
  is_demo: song.is_demo ? 1 : 0,
  folder: song.is_demo ? '' : (song.folder ?? ''),
});

/** The file names a playlist needs on another computer, each once. */
export const requiredVideos = (songs: readonly Row[]): string[] => [
  ...new Set(songs.filter((song) => !song.is_demo).map((song) => String(song.filename))),
];

interface PlaylistFacts extends ExportFacts {
  playlistName: string;
}

/** "required-videos.txt": what the host copies across by hand. */
export const requiredVideosText = ({ playlistName, exportDate, appVersion }: PlaylistFacts, names: readonly string[]) =>
  [
    'Tavelo Bingo Playlist Export - Required Video Files',
    '',
    `Playlist: ${playlistName}`,
    `Export Date: ${exportDate}`,
    `App Version: ${appVersion}`,
    '',
    "Copy the following video files to your target machine's video library:",
    '',
    names.map((name) => `- ${name}`).join('\n'),
    '',
    'Note: Videos are matched by filename during import.',
  ].join('\n');

export interface PlaylistFile {
  metadata?: Row | null;
  playlist: Row & { name: string };
  videos: Row[];
  playlist_videos: Row[];
  cards: Row[];
}

const isRows = (value: unknown): value is Row[] => Array.isArray(value) && value.every(isRow);

/** Tells a playlist's export from every other JSON file. A file cut short must never replace a playlist by an empty one. */
export const isPlaylistFile = (value: unknown): value is PlaylistFile =>
  isRow(value) &&
  isRow(value.playlist) &&
  typeof value.playlist.name === 'string' &&
  isRows(value.videos) &&
  isRows(value.playlist_videos) &&
  isRows(value.cards);

interface PlaylistReport {
  playlistName: string;
  importDate: string;
  appVersion: string;
  newVideoRows: number;
  missing: readonly string[];
  unmapped: readonly string[];
  library: string | null;
}

const listed = (heading: string, names: readonly string[]) => [
  `${heading} (${names.length}):`,
  ...names.map((name) => `- ${name}`),
  '',
];

/** The text file a playlist's import leaves in the host's data folder. */
export const playlistReport = (report: PlaylistReport): string =>
  [
    'Tavelo Bingo Playlist Import - Missing Videos',
    '',
    `Playlist: ${report.playlistName}`,
    `Import Date: ${report.importDate}`,
    `App Version: ${report.appVersion}`,
    `New video entries added to your library: ${report.newVideoRows}`,
    '',
    ...(report.missing.length ? listed('Missing Videos', report.missing) : ['No missing videos detected.', '']),
    ...(report.unmapped.length ? listed('Card cells with no matching video in this export', report.unmapped) : []),
    report.library
      ? `Copy to: ${report.library}`
      : 'No video library directory is set — set one in Settings, then copy the files there.',
    '',
    'Restart after copying.',
  ].join('\n');
