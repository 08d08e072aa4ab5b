/** A phone game on this computer and phones that play in it. */
import './user-data.ts';

import { after } from 'node:test';
import { io } from 'socket.io-client';
import type { HostEvents, PhoneEvents } from '../../lib/common/phone-game/protocol.ts';
import { GAME_OVER_EVENT } from '../../lib/common/relay/phones.ts';
import { startGameServer } from '../../main/phone-game/game-server.ts';
import type { OpenWay } from '../../main/phone-game/way.ts';

export const CODE = 'AB12';

let gameUrl = '';

/** A plain Socket.IO server in place of the relay. Its game is one on the relay, as most are. */
export const openTestWay: OpenWay = async (codeTaken) => {
  codeTaken();
  const { port, phones, close } = await startGameServer({ code: CODE, port: 0, pages: '', logo: null });
  gameUrl = `http://localhost:${port}`;
  return {
    code: CODE,
    url: gameUrl,
    phones,
    onRelay: true,
    sendGameOver: async () => phones.emit(GAME_OVER_EVENT.event, ...GAME_OVER_EVENT.args),
    close,
  };
};

export type Heard = { [Event in keyof HostEvents]: [Event, ...Parameters<HostEvents[Event]>] }[keyof HostEvents];

/** What came with the first message of this name. */
export const sentWith = <Event extends keyof HostEvents>(heard: readonly Heard[], event: Event) => {
  const [, ...values] = heard.find(([name]) => name === event) ?? [];
  return values as unknown as Parameters<HostEvents[Event]>;
};

const opened = new Set<{ close(): unknown }>();
after(() => {
  for (const phone of opened) phone.close();
});

/** Opens the game's page on a phone: everything it hears is kept, in order. */
export const openPhone = async (url = gameUrl, code = CODE) => {
  const socket = io(`${url}/${code}`, { transports: ['websocket'], forceNew: true, reconnection: false });
  opened.add(socket);
  const heard: Heard[] = [];
  socket.onAny((...message) => heard.push(message as Heard));
  await new Promise((resolve, reject) => socket.once('connect', () => resolve(null)).once('connect_error', reject));

  /** What it heard since it was last asked. The host answers in order, so nothing is still on its way. */
  const news = async (): Promise<Heard[]> => {
    await socket.emitWithAck('get-settings');
    return heard.splice(0);
  };
  return {
    heard,
    news,
    /** Sends anything at all, and answers with what the phone hears then. */
    say: (event: keyof PhoneEvents, ...values: unknown[]) => {
      socket.emit(event, ...values);
      return news();
    },
    ask: (event: keyof PhoneEvents, ...values: unknown[]): Promise<Record<string, unknown>> =>
      socket.emitWithAck(event, ...values),
    leave: () => socket.disconnect(),
  };
};

export type Phone = Awaited<ReturnType<typeof openPhone>>;
