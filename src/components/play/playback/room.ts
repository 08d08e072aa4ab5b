import type { DisplaySettings, GeneralSettings } from '../../../../lib/common/account/settings.ts';
import type { GameSettings } from '../../../../lib/common/game/settings.ts';
import type { SongFile } from './song-file.ts';
import { after, every } from './timers.ts';

export interface SongSettings {
  readonly game: GameSettings;
  readonly display: DisplaySettings;
  readonly general: GeneralSettings;
}

export const readSongSettings = async (): Promise<SongSettings> => {
  const [game, display, general] = await Promise.all([
    coreAPI.settings.getGame(),
    coreAPI.settings.getDisplay(),
    coreAPI.settings.getGeneral(),
  ]);
  return { game, display, general };
};

/** The room waits no longer than this for the console's player. */
const ROOM_WAIT_MS = 3000;
const SYNC_MS = 10_000;

export type RoomLead = ReturnType<typeof leadRoom>;

/** Lets the Game Window play along with the console's player. */
export const leadRoom = (
  player: HTMLMediaElement,
  song: { readonly title: string; readonly artist: string },
  { path, isAudio }: SongFile,
  { game, display, general }: SongSettings,
  signal: AbortSignal,
) => {
  const sync = () => coreAPI.game.sendToWindow('sync-video-time', { currentTime: player.currentTime });
  let started = false;
  const show = () => {
    started = true;
    coreAPI.game.sendToWindow('play-game-video', {
      path,
      startTime: player.currentTime,
      title: song.title,
      artist: song.artist,
      gameSettings: game,
      displaySettings: display,
      isAudio,
    });
  };
  after(ROOM_WAIT_MS, () => started || player.paused || show(), signal);
  return {
    /** From now on the song can be heard. */
    follow: () => {
      if (started) sync();
      else show();
      if (general.autosyncvideos === 1 && !isAudio) every(SYNC_MS, sync, signal);
    },
    /** For a Game Window that opened in the middle of the song. */
    showAgain: () => {
      if (!started) return;
      show();
      if (player.paused) coreAPI.game.sendToWindow('play-pause', 'pause');
    },
  };
};
