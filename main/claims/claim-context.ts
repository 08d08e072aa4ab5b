/*
 * Gathers what a claim page needs to know about the night: whether a game or a round is on, and
 * where a player signs in. The sign-in link leads to the hosted Pass page and carries an address
 * on the players' site to come back to, picked by key from a fixed table.
 */
import type { ClaimContext, ReturnTo } from '../../lib/common/claims/answers.ts';
import { hostedPassLinkUrl } from '../../lib/players/hosted-pass.ts';
import { consentBusinessName } from '../account/index.ts';
import { gameSettings } from '../game/index.ts';
import { liveGame } from '../phone-game/index.ts';
import { hostedPassUrl, hostedProbe, refreshHostedReachable } from '../players/index.ts';
import { linkTo, playersSite } from './address.ts';

/** A page may only name one of these, never a path. */
const RETURN_PATHS: Readonly<Record<ReturnTo, string>> = {
  claim: '/claim',
  round: '/claim/round',
  'round-paper': '/claim/round?mode=paper',
  join: '/join',
  digital: '/digital',
};
/** These are there only with a phone game. */
const GAME_PAGES = ['join', 'digital'];

/**
 * A key that is unknown, or that needs a phone game when there is none, falls back to the round or
 * claim page: join without a game, but with a playlist chosen, gives /claim/round.
 */
const returnPath = (key: string | null, { gameLive, roundLive }: { gameLive: boolean; roundLive: boolean }) => {
  if (key && Object.hasOwn(RETURN_PATHS, key) && (gameLive || !GAME_PAGES.includes(key))) {
    return RETURN_PATHS[key as ReturnTo];
  }
  return roundLive ? RETURN_PATHS.round : RETURN_PATHS.claim;
};

const signInUrl = (path: string): string | null => {
  const site = playersSite();
  const passPage = hostedPassUrl();
  return site && passPage && hostedPassLinkUrl(passPage, linkTo(path, site), site.code);
};

export const claimContext = (returnTo: string | null): ClaimContext => {
  // Not waited for: the next phone learns what comes of it.
  refreshHostedReachable();
  const game = liveGame()?.game;
  // True also for a game that is over, while signInUrl is null then, since playersSite has no site
  // for it.
  const gameLive = game !== undefined;
  const roundLive = Boolean(gameSettings().current_playlist_id);
  return {
    businessName: consentBusinessName(),
    gameLive,
    roundLive,
    gameCode: game?.code ?? null,
    hostedReachable: hostedProbe.reachable,
    passUrl: hostedPassUrl(),
    signInUrl: signInUrl(returnPath(returnTo, { gameLive, roundLive })),
  };
};
