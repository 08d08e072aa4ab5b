/** The mobile remote beside a phone game, with windows that the tests speak for. */
import './desktop.ts';

import assert from 'node:assert/strict';
import { setImmediate as nextTurn } from 'node:timers/promises';
import type { MessageChannel, ValuesOf } from '../../lib/common/bridge/index.ts';
import type { RemoteCommand } from '../../lib/common/remote/commands.ts';
import type { RemoteSnapshot } from '../../lib/common/remote/snapshot.ts';
import { registerRemote } from '../../main/remote/index.ts';
import { answerRequest, takeMessage } from '../../main/shell/channels.ts';
import { createMainWindow, registerWindows } from '../../main/windows/index.ts';
import { toldTo, windowOf } from './desktop.ts';
import { openPhone } from './phone.ts';
import { until } from './until.ts';

registerWindows();
registerRemote(0);
await createMainWindow();

type Page = 'index' | 'bingo-calls';

/** Says something as the page of a window would. */
export const say = async <Channel extends MessageChannel>(
  page: Page,
  channel: Channel,
  ...values: ValuesOf<Channel>
) => {
  const window = windowOf(page);
  assert.ok(window, `There is no window "${page}"`);
  await takeMessage(channel, { window }, values);
  await nextTurn();
};

/** Lets the Bingo Calls window ask for its list, as it does when it has loaded. */
export const listCalls = async () => {
  const window = await until(() => windowOf('bingo-calls'), 'the Bingo Calls window');
  await nextTurn();
  await answerRequest('get-bingo-calls', { window }, []);
  await nextTurn();
};

/** What the window was asked to do, oldest first. */
export const pressesOn = (page: Page) => toldTo(page, page === 'index' ? 'remote-command' : 'remote-calls-command');

const info = () => toldTo('index', 'remote-info').at(-1) as { url: string; pin: string };

/** Starts the remote, as it was never started or after a stop. */
export const startRemote = async () => {
  await say('index', 'start-remote-control');
  const { url, pin } = info();
  // The laptop's own name needs no network.
  const address = `http://localhost:${new URL(url).port}`;
  const page = await (await fetch(address)).text();
  return { url, pin, address, session: /data-session="([^"]+)"/.exec(page)?.[1] ?? '' };
};

export const wrongPins = () => (toldTo('index', 'remote-pin-failures').at(-1) as { count: number }).count;

/** A phone that is signed in, with the snapshots and notices that it has heard. */
export const openRemote = async ({ address, pin, session }: Awaited<ReturnType<typeof startRemote>>) => {
  const phone = openPhone(address, '');
  phone.socket.emit('authenticate', { pin, session });
  await phone.hears('bingo');
  const bingo = () => phone.told('bingo').at(-1) as RemoteSnapshot;
  const notices = () => phone.told('notice').map((notice) => (notice as { message: string }).message);
  return {
    ...phone,
    bingo,
    /** Waits until it shows the game as described. */
    shows: (is: (bingo: RemoteSnapshot) => unknown, what: string) => until(() => !!is(bingo()), what),
    hearsNotice: (notice: string) => until(() => notices().includes(notice), notice),
    /** Done once the laptop has taken the press. */
    press: async (command: RemoteCommand) => {
      await phone.socket.emitWithAck('command', command);
      await nextTurn();
    },
  };
};
