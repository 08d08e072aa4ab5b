import { setTimeout as delay } from 'node:timers/promises';
import type { HostEvents } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneNamespace } from '../../lib/common/relay/phones.ts';
import { announce } from '../events.ts';
import { startRelayGame } from '../relay/index.ts';
import { releaseGameCode } from './game-code.ts';
import { hideJoinCode } from './join-screen.ts';
import { liveGame } from './live-game.ts';
import { getCurrentSettings } from './settings-message.ts';
import type { OpenWay } from './way.ts';

/** How long the host waits for the relay to say that phones were told. It goes on trying by itself. */
const FAREWELL_MS = 1500;

/** The code is dead: the game stays only for the host to stop it, and nothing goes on offering the way in. */
const relayEndedGame = () => {
  const live = liveGame();
  if (!live) return;
  live.game.relayEnded = true;
  announce('round-changed');
  hideJoinCode();
};

export const openOnRelay: OpenWay = async (codeTaken) => {
  const { code, url, phones, end } = await startRelayGame({
    ended: relayEndedGame,
    themeChanged: () => liveGame()?.phones.emit('settings', getCurrentSettings()),
  });
  codeTaken();
  let over: Promise<boolean> | undefined;
  const sendGameOver = () => {
    over ??= end();
    return over;
  };
  return {
    code,
    url,
    phones: phones as PhoneNamespace<HostEvents>,
    onRelay: true,
    sendGameOver,
    close: async () => {
      // A game that somebody else has ended may have made room for one on another computer, whose code is the account's now.
      if (await Promise.race([sendGameOver(), delay(FAREWELL_MS, false)])) await releaseGameCode();
    },
  };
};
