import type { ManagerOptions, Socket, SocketOptions } from 'socket.io-client';
import type { FromLaptop, FromPhone } from '../lib/common/remote/protocol.ts';

/** The client that the laptop brings along, loaded before the page's own script. */
declare const io: (options: Partial<ManagerOptions & SocketOptions>) => Socket<FromLaptop, FromPhone>;

export const socket = io({ reconnectionDelayMax: 5000 });
