import { PlaybackController } from './playback/playback-controller.ts';

/** The console's one playback controller, whatever screen is shown. */
export const playEngine = new PlaybackController();
