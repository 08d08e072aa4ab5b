/** The files of a playlist in the pack, as a host downloads them. */
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { PackDownload } from '../../lib/common/packs/pack.ts';
import { writeArchive } from '../../lib/transfer/archive.ts';
import { type PlaylistFile, requiredVideos, requiredVideosText } from '../../lib/transfer/playlist-file.ts';
import type { PackedPlaylist } from './playlists.ts';

/** Enough for cards of 4 × 4 squares; the extension brings the others too. */
const FIRST_SONGS = 16;

/**
 * Builds the whole archive in a temporary folder and hands it back from memory, so nothing of it
 * stays on the disk. It carries song data alone: no cards and no media.
 */
const archiveOf = async (name: string, songs: PackedPlaylist['songs']): Promise<Buffer> => {
  const exportDate = new Date().toISOString();
  // The position gives the id, and playlist_videos refers to the same ids. As the plain download
  // takes its songs from the front of the list, a song has the same id there and in the extension:
  // the first is song-0 in both.
  const videos = songs.map(({ artist, title }, index) => ({
    id: `song-${index}`,
    filename: `${artist} - ${title}.mp4`,
    artist,
    title,
    normalized: 0,
  }));
  const names = requiredVideos(videos);
  const data: PlaylistFile = {
    metadata: { exportDate, playlistName: name, requiredVideos: names },
    playlist: {
      name,
      createdAt: exportDate,
      updatedAt: exportDate,
      cardsUpdated: 0,
      isRandomized: 0,
      grid_size: 4,
      has_free_space: 0,
    },
    videos,
    playlist_videos: videos.map(({ id }) => ({ videoId: id, startTime: 0 })),
    cards: [],
  };
  // Every call gets a folder of its own, so two downloads at once cannot overwrite each other's
  // playlist.zip.
  const folder = await mkdtemp(join(tmpdir(), 'tavelo-pack-'));
  try {
    const archive = join(folder, 'playlist.zip');
    const note = requiredVideosText({ playlistName: name, exportDate, appVersion: '8.8.0' }, names);
    await writeArchive(archive, [
      { name: 'data.json', text: [JSON.stringify(data)] },
      { name: 'required-videos.txt', text: [note] },
    ]);
    // The await matters: without it the finally block would start to delete the folder while the
    // file is still being read.
    return await readFile(archive);
  } finally {
    await rm(folder, { recursive: true });
  }
};

/**
 * The names match the filename of each video in the archive. The empty last entry ends the text
 * with a line break.
 */
const songList = ({ name, songs }: PackedPlaylist) =>
  [
    `${name}: song list and sourcing guide`,
    '',
    'Get a music video of each song, and name its file as it stands here.',
    'Put the files into your media library folder, then import the playlist.',
    '',
    ...songs.map(({ artist, title }) => `${artist} - ${title}.mp4`),
    '',
  ].join('\r\n');

/** Name and content of a download. */
export const packFile = async (
  playlist: PackedPlaylist,
  type: PackDownload,
): Promise<{ name: string; content: string | Buffer }> => {
  const { name, songs } = playlist;
  if (type === 'song-list') return { name: `${name} - song list.txt`, content: songList(playlist) };
  if (type === 'extension') {
    return { name: `${name} - extension.zip`, content: await archiveOf(`${name} Extended`, songs) };
  }
  // The extension holds all songs, these first ones included: Sea Shanties has 18, so this file
  // gets 16 and the extension 18.
  return { name: `${name}.zip`, content: await archiveOf(name, songs.slice(0, FIRST_SONGS)) };
};
