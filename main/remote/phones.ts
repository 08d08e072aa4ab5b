/** The host's phones while the remote runs. Those that have signed in hear of the game, no other does. */
import type { Server, Socket } from 'socket.io';
import type { FromLaptop, FromPhone } from '../../lib/common/remote/protocol.ts';
import type { RemoteStatus } from '../../lib/common/remote/status.ts';

export type RemoteIo = Server<FromPhone, FromLaptop>;
export type RemotePhone = Socket<FromPhone, FromLaptop>;

const REMOTE_ROOM = 'authed';

let remoteIo: RemoteIo | null = null;

/** From here on the phones are those of this server; null while the remote is stopped. */
export const setRemoteIo = (io: RemoteIo | null) => {
  remoteIo = io;
};

export const letIn = (phone: RemotePhone) => phone.join(REMOTE_ROOM);
export const isIn = (phone: RemotePhone): boolean => phone.rooms.has(REMOTE_ROOM);

/** How many phones are in. */
export const remoteAudience = (): number => remoteIo?.sockets.adapter.rooms.get(REMOTE_ROOM)?.size ?? 0;

export const tellPhones = <Event extends keyof FromLaptop>(event: Event, ...news: Parameters<FromLaptop[Event]>) => {
  remoteIo?.to(REMOTE_ROOM).emit(event, ...news);
};

export const remoteNotice = (message: string) => tellPhones('notice', { message });

/** Also what the console said while the remote was stopped: it may be paused, and say nothing more. */
let lastRemoteStatus: RemoteStatus | null = null;

export const showRemoteStatus = (status: RemoteStatus) => {
  lastRemoteStatus = status;
  tellPhones('status', status);
};

/** The songs stop with the console's page, which can't say so any more. */
export const showNothingPlays = () =>
  showRemoteStatus({
    isPlaying: false,
    isGameStarted: false,
    currentSong: '',
    nextSong: '',
    durationDisplay: '0:00',
    playlistName: null,
    queueCount: 0,
    playedCount: 0,
  });

export const sendRemoteStatus = (phone: RemotePhone) => {
  if (lastRemoteStatus) phone.emit('status', lastRemoteStatus);
};
