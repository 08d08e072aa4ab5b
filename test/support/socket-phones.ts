/** A phone game on this computer and phones that play in it. */
import './user-data.ts';

import type { HostEvents, PhoneEvents } from '../../lib/common/phone-game/protocol.ts';
import { GAME_OVER_EVENT } from '../../lib/common/relay/phones.ts';
import { startGameServer } from '../../main/phone-game/game-server.ts';
import type { OpenWay } from '../../main/phone-game/way.ts';
import { openPhone as connectPhone } from './phone.ts';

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

type Heard = { [Event in keyof HostEvents]: [Event, ...Parameters<HostEvents[Event]>] }[keyof HostEvents];

/** What came with the first message of this name. */
export const sentWith = <Event extends keyof HostEvents>(heard: readonly Heard[], event: Event) => {
  const [, ...values] = heard.find(([name]) => name === event) ?? [];
  return values as unknown as Parameters<HostEvents[Event]>;
};

/** Opens the game's page on a phone. Everything it hears is kept, in order. */
export const openPhone = () => {
  const { socket, heard } = connectPhone(gameUrl, CODE);

  /** What it heard since it was last asked. The host answers in order, so nothing is still on its way. */
  const news = async (): Promise<Heard[]> => {
    await socket.emitWithAck('get-settings');
    return heard.splice(0) as Heard[];
  };
  return {
    news,
    leave: () => socket.close(),
    tell: (event: keyof PhoneEvents, ...values: unknown[]) => socket.emit(event, ...values),
    /** Sends anything at all, and answers with what the phone hears then. */
    say: (event: keyof PhoneEvents, ...values: unknown[]) => {
      socket.emit(event, ...values);
      return news();
    },
    ask: (event: keyof PhoneEvents, ...values: unknown[]): Promise<Record<string, unknown>> =>
      socket.emitWithAck(event, ...values),
  };
};

export type Phone = ReturnType<typeof openPhone>;
