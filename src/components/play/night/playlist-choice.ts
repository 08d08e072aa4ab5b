/** Tonight's playlist: loading one, or taking back the queue of a night that was cut off. */
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { QueuedSong } from '../../../../lib/common/game/songs.ts';
import type { PlaylistRow } from '../../../../lib/common/library/playlist.ts';
import { toast } from '../../../ui/index.ts';
import { playEngine } from '../play-engine.ts';
import { type GridFilter, playStore } from '../play-store.ts';
import { whileBusy } from './busy.ts';
import { pickVenue } from './venue-choice.ts';

/** The host has loaded a playlist or said what becomes of the old queue: until the page is loaded anew, nobody asks again. */
let settled = false;

const gridOf = (size: number | null, freeSpace: number | null): GridFilter => {
  if (size === 5) return freeSpace ? '5f' : '5';
  return size === 3 ? '3' : '4';
};

export const matchesGrid = (filter: GridFilter, { grid_size, has_free_space }: PlaylistRow) =>
  filter === '' || filter === gridOf(grid_size, has_free_space);

const name = (playlist: PlaylistRow) => {
  playEngine.playlistName = playlist.name;
  coreAPI.game.sendToWindow('update-game-name', playlist.name);
};

const emptyQueue = async () => {
  await coreAPI.game.clearTables();
  await playEngine.refreshFromDb();
};

const withoutFile = async (queue: readonly QueuedSong[]): Promise<string[]> => {
  const found = await Promise.all(queue.map(({ fullVideoPath }) => coreAPI.system.checkFileExists(fullVideoPath)));
  return queue.filter((_, index) => !found[index]).map(({ title }) => title);
};

const fillQueue = async (playlist: PlaylistRow) => {
  const { id, grid_size, has_free_space } = playlist;
  // First the settings: the game that ends counts its players by them.
  await coreAPI.settings.updateGame({
    current_playlist_id: id,
    grid_size: grid_size ?? 4,
    has_free_space: has_free_space ?? 0,
  });
  const { error } = await coreAPI.digital.reset(id, { keepClaimTunnel: true });
  if (error) throw new Error(error);
  playStore.setState(({ manualTicks }) => ({ projectorQr: null, manualTicks: { ...manualTicks, printed: false } }));
  await coreAPI.game.clearTables();
  await coreAPI.game.populateQueue(id);
  await playEngine.refreshFromDb();

  const missingFiles = await withoutFile(playEngine.queue);
  if (missingFiles.length === 0) return name(playlist);
  await emptyQueue();
  playStore.setState({ missingFiles, selectedPlaylistId: '' });
};

/** The empty id chooses none. */
export const loadPlaylist = async (selectedPlaylistId: string) => {
  if (playEngine.isGameStarted) return toast({ title: 'Stop the current game first' });
  playStore.setState({ selectedPlaylistId });
  const playlist = playStore.getState().playlists.find(({ id }) => id === selectedPlaylistId);
  if (!playlist) return;
  settled = true;
  await whileBusy('Loading playlist…', async () => {
    try {
      await fillQueue(playlist);
    } catch (error) {
      toast({ title: 'Could not load playlist', description: errorMessage(error), variant: 'destructive' });
      playStore.setState({ selectedPlaylistId: '' });
      await emptyQueue().catch(() => {});
    }
  });
};

export const readPlaylists = async () => {
  const playlists = await coreAPI.playlists.list();
  playStore.setState({ playlists });
  return playlists;
};

/** Goes on with the stored queue, in its order. */
export const resumeQueue = async () => {
  settled = true;
  const [playlists, settings] = await Promise.all([
    readPlaylists(),
    coreAPI.settings.getGame(),
    pickVenue(playStore.getState().venues, { asStored: true }),
    playEngine.refreshFromDb(),
  ]);
  const playlist = playlists.find(({ id }) => id === settings.current_playlist_id);
  if (!playlist) return;
  playStore.setState({
    gridFilter: gridOf(settings.grid_size ?? playlist.grid_size, settings.has_free_space ?? playlist.has_free_space),
    selectedPlaylistId: playlist.id,
  });
  name(playlist);
  playEngine.emit();
};

export const startFresh = async () => {
  settled = true;
  await Promise.all([pickVenue(playStore.getState().venues), emptyQueue()]);
};

/** Decides on a visit what becomes of a queue that is stored; only the first visit asks the host. */
export const settleQueue = async () => {
  const queue = await coreAPI.game.getQueue();
  if (playEngine.isGameStarted || queue.length === 0) return pickVenue(playStore.getState().venues);
  if (settled) return resumeQueue();
  playStore.setState({ dialog: 'resume-question' });
};

/** From Home: loads the playlist unless a night is under way. */
export const loadPlaylistFromHome = async (id: string) => {
  const { dialog, playlists } = playStore.getState();
  const playlist = playlists.find((playlist) => playlist.id === id);
  if (dialog === 'resume-question' || playEngine.isGameStarted || !playlist) return;
  playStore.setState({ gridFilter: gridOf(playlist.grid_size, playlist.has_free_space) });
  await loadPlaylist(id);
};
