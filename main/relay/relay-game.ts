import { errorMessage } from '../../lib/common/error-message.ts';
import { GAME_OVER_EVENT, type PhoneNamespace } from '../../lib/common/relay/phones.ts';
import { sameRelayPictures } from '../../lib/relay/picture-trouble.ts';
import type { GameMeta } from '../../lib/vendor/relay-host/index.ts';
import { showMessageBox } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { requireClaimServer, useClaimServer } from './claim-requests.ts';
import { connect, follow } from './connect.ts';
import { notifyRelayHostStatus, relayPictures } from './host-status.ts';
import { liveRelayGame, type OpenGame, openGame, type RelayGameOwner, setOpenGame } from './live-game.ts';
import { digitalRelayMeta } from './meta.ts';

/** A phone game on the relay, open from the moment it is had. */
export interface RelayGame {
  /** By which players find it, and the relay keeps it apart from others at the same address. */
  readonly code: string;
  /** Where players go, without a "/" at the end. Links there need the code. */
  readonly url: string;
  readonly phones: PhoneNamespace;
  /**
   * Tells every phone that the game is over. True once they were told; false at once when the relay cannot be reached, which
   * is then tried on for half a minute. Never fails, and a second call changes nothing.
   */
  end(): Promise<boolean>;
}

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

const relayGameDropped = async (game: OpenGame, why: string) => {
  console.error('The relay ended the digital game without this app.');
  game.ended = true;
  game.owner.ended();
  relayPictures.forget();
  notifyRelayHostStatus();
  const window = mainWindow();
  if (!window) return;
  await showMessageBox(window, {
    type: 'warning',
    message: 'The digital game was disconnected',
    detail: `${why} Players' phones were told the game had ended. Stop the game, then start the digital game again to give players a new code.`,
    buttons: ['OK'],
  });
};

/**
 * Opens a phone game on the relay and keeps it there. Fails with an error in the host's words, to stand behind "Could not
 * start the digital game: ".
 */
export const startRelayGame = async (owner: RelayGameOwner): Promise<RelayGame> => {
  await requireClaimServer();
  const meta = digitalRelayMeta();
  relayPictures.forget();
  relayPictures.handed(meta);
  const connection = await connect(meta, (report) => relayPictures.report(report));
  const game: OpenGame = Object.assign(connection, { owner, ended: false });
  const { host, code, url } = game;
  setOpenGame(game);
  follow(game, (why) => relayGameDropped(game, why));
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
