/** Where the ready-made first night stands on this computer. */
export interface DemoNightState {
  /** A Demo Night playlist exists. */
  readonly installed: boolean;
  readonly playlistId: string | null;
  readonly playlistName: string | null;
  /** Demo Night songs without a file here. */
  readonly missingFiles: number;
  /** The host turned the offer down, or removed Demo Night. */
  readonly dismissed: boolean;
  /** A playlist of the host's own has cards. */
  readonly gameReady: boolean;
  readonly installing: boolean;
}

export interface DemoNightProgress {
  readonly doneBytes: number;
  readonly totalBytes: number;
  /** Tracks finished. */
  readonly done: number;
  /** Tracks in all. */
  readonly count: number;
}

interface Refused {
  readonly success: false;
  readonly canceled?: undefined;
  readonly message: string;
}

export type DemoNightInstalled =
  ({ readonly success: true } & DemoNightState) | { readonly success: false; readonly canceled: true } | Refused;

/** What a removal would take along: games played on Demo Night, and players whose Pass pages those games touch. */
export interface DemoNightRemovalPreview {
  readonly success: true;
  readonly preview: true;
  readonly games?: number;
  readonly players?: number;
}

export interface DemoNightRemoved extends DemoNightState {
  readonly success: true;
  readonly preview?: undefined;
  /** Songs that stay because playlists of the host's own use them, and the names of those playlists. */
  readonly keptSongs: number;
  readonly keptIn: readonly string[];
}

export type DemoNightRemoval = DemoNightRemovalPreview | DemoNightRemoved | Refused;
