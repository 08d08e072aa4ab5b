import { join } from 'node:path';
import { applicationFolder, fileUrl } from '../shell/index.ts';

/** A page of the console bundle. */
export const consolePage = (name: 'index' | 'playlist-editor' | 'bingo-calls' | 'requests' | 'digital-broadcast') =>
  fileUrl(join(applicationFolder, 'dist', `${name}.html`));

/** A page for the venue's screen. */
export const venuePage = (folder: 'dist/game-broadcast' | 'broadcast' | 'screen-test') =>
  fileUrl(join(applicationFolder, folder, 'index.html'));
