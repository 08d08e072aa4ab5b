/** The files that Add Media and Add Folder offer. */
export const ADD_EXTENSIONS: ReadonlySet<string> = new Set(['mp4', 'mp3']);

/** The files a song can play from: what the host may pick for one, and what the library is searched for. */
export const MEDIA_EXTENSIONS: ReadonlySet<string> = new Set(['mp4', 'mkv', 'mp3', 'wav', 'm4a', 'aac', 'ogg', 'flac']);
