import { gameBroadcastWindow } from '../windows/index.ts';
import { isPlaying } from './played.ts';

/** The room watches the songs of a round that has begun. What it is to scan then stands beside them, never in front. */
export const songsAreShown = (): boolean => gameBroadcastWindow() !== null && isPlaying();
