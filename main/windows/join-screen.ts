import { openRoomWindow } from './room-window.ts';
import { soleWindow } from './sole-window.ts';

const screen = soleWindow(() => openRoomWindow('digital-broadcast', '#000000'));

/** Shows the room how to join the phone game. */
export const openJoinScreen = screen.open;
export const joinScreen = screen.current;
export const closeJoinScreen = screen.close;
