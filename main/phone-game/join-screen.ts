import type { JoinScreenGame } from '../../lib/common/phone-game/answers.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { push } from '../shell/index.ts';
import { closeJoinScreen, gameBroadcastWindow, openJoinScreen } from '../windows/index.ts';
import { type LiveGame, liveGame } from './live-game.ts';

/**
 * Where a phone that scans the code goes: with Player Passes on, to the page that is there for paper players as well. On the
 * relay all games share one address, so the code is always named.
 */
export const joinUrl = ({ way }: LiveGame): string =>
  `${way.url}${playerIdentityEnabled() ? '/join' : '/digital'}?code=${encodeURIComponent(way.code)}`;

const joinScreenGame = (live: LiveGame): JoinScreenGame => ({
  url: live.way.url,
  code: live.game.code,
  joinUrl: joinUrl(live),
  playlistName: live.game.playlistName,
  passesEnabled: playerIdentityEnabled(),
});

/** Nothing goes on offering the room a way in that leads nowhere. */
export const hideJoinCode = () => {
  push(gameBroadcastWindow(), 'hide-join-qr');
  return closeJoinScreen();
};

/** Shows the room how to join. The page is told again whenever it loads. */
export const showJoinScreen = async () => {
  const screen = await openJoinScreen();
  screen.on('loaded', () => {
    const live = liveGame();
    if (live) push(screen, 'digital-game-data', joinScreenGame(live));
  });
};
