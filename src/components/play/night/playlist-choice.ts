/** Tonight's playlist: loading one, or taking up the round of a night that was cut off. */
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { QueuedSong } from '../../../../lib/common/game/songs.ts';
import type { PlaylistRow } from '../../../../lib/common/library/playlist.ts';
import { toast } from '../../../ui/index.ts';
import { playEngine } from '../play-engine.ts';
import { type GridFilter, playStore } from '../play-store.ts';
import { putGameAway } from '../playback/end-of-game.ts';
import { whileBusy } from './busy.ts';
import { pickVenue } from './venue-choice.ts';

/** The host has chosen a playlist or said what becomes of the old round: until the page is loaded anew, nobody asks again. */
let settled = false;

const gridOf = (size: number | null, freeSpace: number | null): GridFilter => {
  if (size === 5) return freeSpace ? '5f' : '5';
  return size === 3 ? '3' : '4';
};

export const matchesGrid = (filter: GridFilter, { grid_size, has_free_space }: PlaylistRow) =>
  filter === '' || filter === gridOf(grid_size, has_free_space);

const withoutFile = async (queue: readonly QueuedSong[]): Promise<string[]> => {
  const found = await Promise.all(queue.map(({ fullVideoPath }) => coreAPI.system.checkFileExists(fullVideoPath)));
  return queue.filter((_, index) => !found[index]).map(({ title }) => title);
};

/** Nothing is loaded, and the game that was is over: the next one has a record of its own. */
const unload = async () => {
  playStore.setState(({ manualTicks, projectorQr }) => ({
    selectedPlaylistId: '',
    projectorQr: projectorQr === 'join' ? null : projectorQr,
    manualTicks: { ...manualTicks, printed: false },
  }));
  try {
    await putGameAway({ anotherFollows: true });
  } finally {
    playEngine.playlistName = null;
    await playEngine.refreshFromDb();
  }
};

const load = async (playlist: PlaylistRow) => {
  const { id, grid_size, has_free_space } = playlist;
  await coreAPI.settings.updateGame({
    current_playlist_id: id,
    grid_size: grid_size ?? 4,
    has_free_space: has_free_space ?? 0,
  });
  await coreAPI.game.populateQueue(id);
  await playEngine.refreshFromDb();
  const missingFiles = await withoutFile(playEngine.queue);
  if (missingFiles.length > 0) {
    await unload();
    playStore.setState({ missingFiles });
    return;
  }
  playStore.setState({ selectedPlaylistId: id });
  playEngine.showPlaylist(playlist.name);
};

const replacePlaylist = (id: string) => {
  const playlist = playStore.getState().playlists.find((playlist) => playlist.id === id);
  settled = true;
  return whileBusy(playlist ? 'Loading playlist…' : 'Putting the playlist away…', async () => {
    try {
      await unload();
      if (playlist) await load(playlist);
    } catch (error) {
      toast({ title: 'Could not load playlist', description: errorMessage(error), variant: 'destructive' });
      await unload().catch(() => {});
    }
  });
};

/** The empty id chooses none. Players who have joined by phone are not sent home unasked. */
export const loadPlaylist = async (playlistToLoad: string) => {
  if (playEngine.isGameStarted) return toast({ title: 'Stop the current game first' });
  if (playStore.getState().digitalActive) return playStore.setState({ playlistToLoad });
  await replacePlaylist(playlistToLoad);
};

export const answerLoadQuestion = async (goOn: boolean) => {
  const { playlistToLoad } = playStore.getState();
  playStore.setState({ playlistToLoad: null });
  if (goOn && playlistToLoad !== null) await replacePlaylist(playlistToLoad);
};

export const readPlaylists = async () => {
  const playlists = await coreAPI.playlists.list();
  playStore.setState({ playlists });
  return playlists;
};

/** Goes on with the stored songs, in their order. After the last one there are still cards to check. */
export const resumeRound = async () => {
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
  playEngine.showPlaylist(playlist.name);
};

/** The old game ends first, or it would move to the venue that is picked. */
export const startFresh = () => {
  settled = true;
  return whileBusy('Starting fresh…', async () => {
    await unload().catch((error) =>
      toast({ title: 'The old game did not end cleanly', description: errorMessage(error), variant: 'destructive' }),
    );
    await pickVenue(playStore.getState().venues);
  });
};

/** Decides on a visit what becomes of a round that is stored; only the first visit asks the host. */
export const settleRound = async () => {
  const { venues } = playStore.getState();
  // The game stays at the venue that it is played at, whichever has its night now.
  if (playEngine.isGameStarted) return pickVenue(venues, { asStored: true });
  const [queue, played] = await Promise.all([coreAPI.game.getQueue(), coreAPI.game.getPlayed()]);
  if (queue.length + played.length === 0) return pickVenue(venues);
  if (settled) return resumeRound();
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
