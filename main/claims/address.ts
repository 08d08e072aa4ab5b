/** Where players' phones reach this computer tonight: through the phone game, else through the claim page of a paper night. */
import { withGameCode } from '../../lib/relay/game-link.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { liveGame } from '../phone-game/index.ts';
import { claimServerReady } from '../relay/index.ts';
import { push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { claimPage } from './open-page.ts';

interface Site {
  readonly code: string;
  readonly url: string;
  /** All hosts' games share the relay's address. */
  readonly onRelay: boolean;
  /** A phone game is there. */
  readonly viaGame: boolean;
}

export const playersSite = (): Site | null => {
  const live = liveGame();
  // The code of a game whose players were sent home leads nowhere.
  if (live) return live.over || live.game.relayEnded ? null : { ...live.way, viaGame: true };
  return claimPage && { ...claimPage, onRelay: claimPage.transport === 'relay', viaGame: false };
};

/** The address of one of the players' pages, as a phone that comes for the first time needs it. */
export const linkTo = (path: string, { url, code, onRelay }: Site): string =>
  onRelay ? withGameCode(`${url}${path}`, code) : `${url}${path}`;

/** Where the room's players get a Pass; null while there is no way there, or nothing. */
export const claimAddress = (): { url: string; viaGame: boolean } | null => {
  const site = playersSite();
  // The relay has no claim pages for a game whose questions nobody here answers.
  if (!site || !playerIdentityEnabled() || (site.onRelay && !claimServerReady())) return null;
  return { url: linkTo('/claim', site), viaGame: site.viaGame };
};

let told: string | null = null;

/** Tells the console where the claim page is, and that it is nowhere. Only news travel: it may be called at any time. */
export const tellClaimAddress = () => {
  const address = claimAddress();
  const url = address?.url ?? null;
  if (url === told) return;
  told = url;
  push(mainWindow(), 'claim-server-info', { url, viaGame: address?.viaGame ?? false });
};
