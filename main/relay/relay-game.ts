import { errorMessage } from '../../lib/common/error-message.ts';
import { GAME_OVER_EVENT, type PhoneNamespace } from '../../lib/common/relay/phones.ts';
import { withGameCode } from '../../lib/relay/game-link.ts';
import { type OpenedRelayGame, openRelayGame, RelayDetailsError } from '../../lib/relay/open-game.ts';
import { sameRelayPictures } from '../../lib/relay/picture-trouble.ts';
import type { GameGone, GameMeta } from '../../lib/vendor/relay-host/index.ts';
import { requireConfig } from '../configuration/index.ts';
import { showMessageBox } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { claimRequestFromRelay, useClaimServer } from './claim-requests.ts';
import { keepRelayCodeRecorded } from './game-code.ts';
import { notifyRelayHostStatus, relayPictures } from './host-status.ts';
import { liveRelayGame, type OpenGame, openGame, type RelayGameOwner, setOpenGame } from './live-game.ts';
import { digitalRelayMeta } from './meta.ts';
import { RELAY_UNAVAILABLE_MESSAGE, requestRelayTicket } from './ticket.ts';

/** A phone game on the relay, open from the moment it is had. */
export interface RelayGame {
  /** By which players find it, and the relay keeps it apart from others at the same address. */
  readonly code: string;
  /** Where players go, without a "/" at the end. Links there need the code: see `withRelayCode`. */
  readonly url: string;
  readonly phones: PhoneNamespace;
  /**
   * Tells every phone that the game is over. True once they were told; false at once when the relay cannot be reached, which
   * is then tried on for half a minute. Never fails, and a second call changes nothing.
   */
  end(): Promise<boolean>;
}

const open = async (meta: GameMeta): Promise<OpenedRelayGame> => {
  requireConfig(['SERVER_URL'], 'The game relay');
  try {
    return await openRelayGame({
      requestTicket: requestRelayTicket,
      meta,
      onHttp: claimRequestFromRelay,
      onPictures: (report) => relayPictures.report(report),
    });
  } catch (error) {
    if (!(error instanceof RelayDetailsError)) throw error;
    console.error('Relay details unusable:', error.message);
    throw new Error(RELAY_UNAVAILABLE_MESSAGE);
  }
};

/** Gives the relay the game's settings as they are now, before phones hear of any picture in them. */
const handOver = ({ host }: OpenGame, meta = digitalRelayMeta()) => {
  relayPictures.handed(meta);
  host.setMeta(meta);
  relayPictures.tell();
};

/** A picture may have been changed in the seconds that the open took, when there was no game to tell. */
const catchUpWithPictures = (game: OpenGame, openedWith: GameMeta) => {
  try {
    const meta = digitalRelayMeta();
    if (sameRelayPictures(meta, openedWith)) relayPictures.tell();
    else handOver(game, meta);
  } catch (error) {
    console.error("card themes: could not check the game's pictures:", errorMessage(error));
  }
};

const whyDropped = (reason: string | undefined): string => {
  if (reason === 'superseded' || reason === 'replaced') {
    return 'Another copy of Tavelo Bingo signed in to this account opened a game, which ended this one.';
  }
  if (reason === 'ttl') return 'It had been open for longer than a game is allowed to run.';
  return 'This computer lost contact with the game service for too long.';
};

const relayGameDropped = async (game: OpenGame, { reason }: GameGone) => {
  if (openGame !== game) return;
  console.error('The relay ended the digital game without this app.');
  game.ended = true;
  game.over.abort();
  game.owner.ended();
  relayPictures.forget();
  notifyRelayHostStatus();
  const window = mainWindow();
  if (!window) return;
  await showMessageBox(window, {
    type: 'warning',
    message: 'The digital game was disconnected',
    detail: `${whyDropped(reason)} Players' phones were told the game had ended. Stop the game, then start the digital game again to give players a new code.`,
    buttons: ['OK'],
  });
};

const follow = (game: OpenGame) => {
  const isOffline = (offline: boolean) => () => {
    game.offline = offline;
    if (openGame === game) notifyRelayHostStatus();
  };
  const dropped = (gone: GameGone) => {
    relayGameDropped(game, gone).catch((error) => console.error('Relay game drop error:', errorMessage(error)));
  };
  game.host.on('offline', isOffline(true)).on('online', isOffline(false)).on('lost', dropped).on('ended', dropped);
};

/**
 * Opens a phone game on the relay and keeps it there. Fails with an error in the host's words, to stand behind "Could not
 * start the digital game: ".
 */
export const startRelayGame = async (owner: RelayGameOwner): Promise<RelayGame> => {
  const meta = digitalRelayMeta();
  relayPictures.forget();
  relayPictures.handed(meta);
  const game: OpenGame = { ...(await open(meta)), owner, over: new AbortController(), offline: false, ended: false };
  const { host, code, url, receipt } = game;
  setOpenGame(game);
  follow(game);
  keepRelayCodeRecorded(receipt, game.over.signal).catch((error) =>
    console.error('Relay game code error:', errorMessage(error)),
  );
  catchUpWithPictures(game, meta);
  // A logo refused at the open was said when there was no game yet.
  if (relayPictures.problem) notifyRelayHostStatus();
  return {
    code,
    url,
    phones: host.ns,
    end: () => {
      game.over.abort();
      if (openGame === game) {
        setOpenGame(null);
        relayPictures.forget();
      }
      return host.end(GAME_OVER_EVENT.event, ...GAME_OVER_EVENT.args);
    },
  };
};

/** Tells a live game of another card theme. Only one with other pictures needs `picture`: the relay bounds how often. */
export const cardThemeChanged = ({ picture = false } = {}) => {
  const game = liveRelayGame();
  if (!game) return;
  if (picture) handOver(game);
  game.owner.themeChanged();
};

/**
 * Says where this application's claim server listens, and null when it does not. The relay offers the claim pages only
 * meanwhile, and another copy that holds the port must not answer them.
 */
export const setClaimServer = (address: string | null) => {
  useClaimServer(address);
  const game = liveRelayGame();
  if (game) handOver(game);
};

/** The link as players need it: on the relay all games share one address, so it has to name the game. */
export const withRelayCode = (url: string): string => withGameCode(url, openGame?.code ?? null);
