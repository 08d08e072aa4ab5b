/** The content pack: ready-made playlists on the account server, of which an account chooses some for good. */
export interface PackPlaylist {
  readonly slug: string;
  readonly name: string;
  readonly description?: string;
}

export interface PackCatalogue {
  readonly playlists: readonly PackPlaylist[];
}

/** What the signed-in account holds of it. */
export interface OwnPack {
  /** "music_bingo_ostrel" or "music_bingo_ostrel_plus". */
  readonly planCode: string;
  readonly owned: readonly Pick<PackPlaylist, 'slug'>[];
  /** How many more playlists it may choose. */
  readonly picksRemaining: number;
}

export type PackDownload = 'song-list' | 'extension' | 'export';

export interface PackRefused {
  readonly error: string;
}

export type PackDownloaded =
  | { readonly success: true; readonly filePath: string; readonly canceled?: undefined; readonly error?: undefined }
  | { readonly canceled: true; readonly error?: undefined }
  | (PackRefused & { readonly canceled?: undefined });
