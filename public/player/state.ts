import type { PhoneCard } from '../../lib/common/phone-game/protocol.ts';
import type { ClaimContext } from '../../lib/common/players/claim-context.ts';
import type { PageSocket } from './connection/socket-type.ts';

/** A song that the cards may not show yet. */
export interface HeldSong {
  /** On this phone's clock, in milliseconds since 1970. */
  until: number;
  /** The whole time it was held for: no reload holds it longer. */
  holdMs: number;
}

interface PageState {
  /** Always in capitals. */
  gameCode: string | null;
  /** The seat the host gave this phone. */
  playerId: string | null;

  /** Every song of the game from the moment it starts, held ones too. */
  playedVideos: Set<string>;
  /** Songs played with the host's auto-mark off: the player finds them. */
  unmarkedVideos: Set<string>;
  /** Played, but not to be seen on the cards yet. */
  pendingVideos: Set<string>;
  pendingUntil: Map<string, HeldSong>;
  /** Held songs that become the player's own marks once they are shown. */
  markOnReveal: Set<string>;
  /** The player's own marks, by card and song: true is marked, false left unmarked on purpose. */
  manualOverrides: Map<string, boolean>;
  /** Those of them that the host's switch made, not a tap. */
  keptBySwitch: Set<string>;

  hostProtocol: number;
  hostAutoMark: boolean;
  /** Played songs are marked for this player. */
  autoMark: boolean;
  /** What the player chose; it outlives the host's switching. */
  autoMarkChoice: boolean | null;
  showNextRequired: boolean;
  delaySeconds: number;
  maxCards: number;
  patternType: string;
  customPatternMask: boolean[][] | null;
  reviewLink: string | null;

  markDoubles: boolean;
  hasWinningCard: boolean;
  /** The host takes no call of this player before the next song. */
  callLocked: boolean;

  cardsData: PhoneCard[];
  playlistName: string;

  /** Join was pressed on this load of the page and is not answered yet. */
  joinPressed: boolean;
  /** Counts the seats this page has left: work begun for one of them stands down. */
  joinSession: number;
  /** The last screen is up: nothing is said of the connection any more. */
  gameHasEnded: boolean;
  /** The relay has said that this game is over or is none: waiting cannot help. */
  relayRefused: boolean;

  claimContext: Partial<ClaimContext> | null;
  /** Learned while the host can still be asked, for the last screen. */
  cachedPassUrl: string | null;
  /** The page's one connection. */
  socket: PageSocket | null;
}

export const UNNAMED_PLAYLIST = 'Unknown Playlist';

/** The one game this page is in. It is whole before anything else runs: a saved game draws its cards at once. */
export const state: PageState = {
  gameCode: null,
  playerId: null,
  playedVideos: new Set(),
  unmarkedVideos: new Set(),
  pendingVideos: new Set(),
  pendingUntil: new Map(),
  markOnReveal: new Set(),
  manualOverrides: new Map(),
  keptBySwitch: new Set(),
  hostProtocol: 1,
  hostAutoMark: false,
  autoMark: false,
  autoMarkChoice: null,
  showNextRequired: true,
  delaySeconds: 0,
  maxCards: 2,
  patternType: 'horizontal',
  customPatternMask: null,
  reviewLink: null,
  markDoubles: false,
  hasWinningCard: false,
  callLocked: false,
  cardsData: [],
  playlistName: UNNAMED_PLAYLIST,
  joinPressed: false,
  joinSession: 0,
  gameHasEnded: false,
  relayRefused: false,
  claimContext: null,
  cachedPassUrl: null,
  socket: null,
};
