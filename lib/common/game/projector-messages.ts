import type { DisplaySettings, DisplayStyle } from '../account/settings.ts';
import type { CardGrid } from '../cards/grid.ts';
import type { GameSettings } from './settings.ts';

/** A song as the Game Window starts it. What is left out of the two settings rows, the window reads itself. */
export interface ProjectedSong {
  /** The song's file, as a full path. */
  path: string;
  /** Where in the file the console's player is now, in seconds. */
  startTime?: number;
  title?: string | null;
  artist?: string | null;
  gameSettings?: GameSettings;
  displaySettings?: DisplaySettings;
  /** There is no picture to the sound. */
  isAudio?: boolean;
}

/** A card that was judged, for the room to see. Which squares win is told by the pattern in the settings. */
export interface JudgedCard {
  grid: CardGrid;
  /** The songs that this card is judged by. */
  playedVideoIds: readonly string[];
  playlistName: string;
  cardNumber: number;
  isWin: boolean;
}

export interface ShownPattern {
  type: string | null;
  /** The host's own pattern, when the type is "custom". */
  customId?: string | null;
}

export interface ProjectedQr {
  /** The code as a data address. */
  qrDataUrl: string;
  caption?: string;
  gameSettings?: GameSettings;
  displaySettings?: DisplaySettings;
}

type Changed<Column extends keyof GameSettings> = Readonly<Partial<Pick<GameSettings, Column>>>;

/**
 * Everything that the Game Window can be told, by channel. It asks the host nothing, and a message that finds it closed is
 * lost. `undefined` stands for a message that carries nothing.
 */
export interface ProjectorMessages {
  'play-game-video': ProjectedSong;
  'clear-game-video': undefined;
  'play-pause': 'play' | 'pause';
  /** Where the console's player is, in seconds. */
  'sync-video-time': { currentTime: number };
  /** The address of the song that comes next, as `startingAt` gives it. */
  'preload-video': string;
  'hide-video': undefined;
  'show-video': undefined;
  /** The picture's full path. */
  'show-logo': string;
  'hide-logo': undefined;
  'hide-artist-title-overlay': undefined;
  'update-game-name': string;
  'update-game-name-overlay': Changed<'display_game_name' | 'display_game_name_location'>;
  /** Makes the window read the whole settings row again; the values themselves are not read. */
  'update-artist-title-settings': Changed<
    | 'display_artist_and_title'
    | 'display_artist_and_title_location'
    | 'display_artist_option'
    | 'display_artist_title_after_delay'
    | 'display_artist_title_delay'
  >;
  'toggle-played-songs': boolean;
  'update-pattern': ShownPattern;
  'update-winning-pattern-overlay': Changed<
    | 'display_winning_pattern'
    | 'display_winning_pattern_location'
    | 'winning_pattern_type'
    | 'custom_pattern_id'
    | 'grid_size'
    | 'has_free_space'
  >;
  'show-card-overlay': JudgedCard;
  'hide-card-overlay': undefined;
  /** The winner's video, by its full path. */
  'play-overlay-video': { path: string; startTime?: number };
  'hide-overlay-video': undefined;
  'show-bingo-alert': undefined;
  'hide-bingo-alert': undefined;
  'show-join-qr': ProjectedQr;
  'hide-join-qr': undefined;
}

/** What consoles also send and the Game Window has no use for: it reads these things itself when it needs them. */
interface UnheardMessages {
  'show-music-image': { path: string };
  'hide-music-image': undefined;
  'refresh-played': undefined;
  'update-display-settings': Partial<DisplayStyle>;
}

type AllMessages = ProjectorMessages & UnheardMessages;

/** A message on its way from the console to the Game Window. */
export type ProjectorMessage = {
  [Channel in keyof AllMessages]: AllMessages[Channel] extends undefined
    ? { channel: Channel; data?: undefined }
    : { channel: Channel; data: AllMessages[Channel] };
}[keyof AllMessages];
