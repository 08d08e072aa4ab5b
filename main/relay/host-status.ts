/** How the way to players' phones is doing, for every window that the host may be looking at. */
import type { RelayHostStatus } from '../../lib/common/relay/host-status.ts';
import { holds } from '../../lib/relay/holds.ts';
import { PictureWatch } from '../../lib/relay/picture-watch.ts';
import { push } from '../shell/index.ts';
import { bingoCallsWindow, mainWindow, requestsWindow } from '../windows/index.ts';
import { liveRelayGame, openClaimPage, openGame } from './live-game.ts';
import { digitalRelayMeta } from './meta.ts';

export const relayPictures = new PictureWatch({
  game: liveRelayGame,
  holds: ({ url, code }, slot, picture) => holds(url, code, slot, picture),
  currentMeta: digitalRelayMeta,
  // Wrapped in a function because notifyRelayHostStatus is a const defined further down and does
  // not exist yet when this object is built.
  onProblem: () => notifyRelayHostStatus(),
});

/**
 * A phone game goes before a claim page. With no live game, `&&` passes its null on as
 * pictureProblem.
 */
export const relayHostStatus = (): RelayHostStatus => ({
  offline: (openGame ?? openClaimPage)?.offline ?? false,
  ended: openGame?.ended ?? false,
  pictureProblem: liveRelayGame() && relayPictures.problem,
});

/**
 * The list waits for requestsWindow before the first push, so the windows are told the state as it
 * is after that wait.
 */
export const notifyRelayHostStatus = async () => {
  for (const window of [mainWindow(), bingoCallsWindow(), await requestsWindow()]) {
    push(window, 'relay-host-status', relayHostStatus());
  }
};
