/**
 * Why this phone connects. The relay keeps a tally of it, by which a bad network is told apart from phones that go dark. What
 * one load of the page cannot know, the tab remembers.
 */
import type { PhoneHandshake } from '../../../lib/common/phone-game/relay-events.ts';
import { getDeviceId } from '../../shared/storage/device.ts';
import { tabStore } from '../../shared/storage/tab.ts';
import { wakeLockState } from '../boxes/wake-lock.ts';
import { state } from '../state.ts';
import { away } from './away.ts';

const CONNECTED_TO = 'bingoConnectedTo';
const LOST_ON_SCREEN = 'bingoLostOnScreen';
const AWAY_FROM = 'bingoAwayFrom';
const AWAY_LOCK = 'bingoAwayLock';

let lastGameConnected: string | null = null;
let lostOnScreen = false;
let unloading = false;
/** Read now: once the page has been hidden and shown again the tab has forgotten it. */
let awayAtLoad = tabStore.get(AWAY_FROM);
let lockAsHidden = tabStore.get(AWAY_LOCK) as PhoneHandshake['lock'] | null;
/** Asked for once, so that a phone without a store stays one phone for as long as the page is open. */
let thisPhone: string | null = null;

/** The tab was connected to that game. */
export const tabWasIn = (code: string) => tabStore.get(CONNECTED_TO) === code;

export const markTabAway = () => {
  const code = lastGameConnected ?? awayAtLoad;
  if (!code || unloading) return;
  tabStore.remove(AWAY_LOCK);
  tabStore.set(AWAY_FROM, code);
  if (lockAsHidden) tabStore.set(AWAY_LOCK, lockAsHidden);
};

export const clearTabAway = () => tabStore.remove(AWAY_FROM, AWAY_LOCK);

/** A loss that the player sees. One that belongs to a return is none. */
export const markLostOnScreen = () => {
  if (!lastGameConnected || document.hidden || away.awaySinceConnect) return;
  lostOnScreen = true;
  tabStore.set(LOST_ON_SCREEN, lastGameConnected);
};

/** Once a game is over its code may name another, which this tab then enters anew. */
export const forgetTabGame = () => {
  lastGameConnected = null;
  lostOnScreen = false;
  awayAtLoad = null;
  tabStore.remove(CONNECTED_TO, LOST_ON_SCREEN, AWAY_FROM, AWAY_LOCK);
};

export const noteConnected = (code: string) => {
  lastGameConnected = code;
  lostOnScreen = false;
  awayAtLoad = null;
  tabStore.set(CONNECTED_TO, code);
  tabStore.remove(LOST_ON_SCREEN);
  if (document.hidden) markTabAway();
  else clearTabAway();
};

export const noteHidden = () => {
  lockAsHidden = wakeLockState();
  markTabAway();
};

export const noteShown = () => {
  unloading = false;
  clearTabAway();
};

/** The page leaves by itself. Some browsers report it as hidden too, which is no player looking away. */
export const noteUnloading = () => {
  unloading = true;
  clearTabAway();
};

export const noteRestored = () => {
  unloading = false;
};

export const connectionReason = (code: string): PhoneHandshake['why'] => {
  if (lastGameConnected === code) return lostOnScreen || !away.awaySinceConnect ? 'drop' : 'back';
  if (tabStore.get(LOST_ON_SCREEN) === code) return 'drop';
  if (awayAtLoad === code) return 'back';
  return state.playerId || tabWasIn(code) ? 'refresh' : 'first';
};

export const connectionAuth = (code: string): PhoneHandshake => {
  thisPhone ??= getDeviceId();
  const why = connectionReason(code);
  const said: PhoneHandshake = { why, phone: thisPhone };
  if (why === 'refresh') said.tab = tabWasIn(code) ? 'same' : 'new';
  if (why === 'back') {
    said.page = lastGameConnected === code ? 'same' : 'new';
    if (lockAsHidden) said.lock = lockAsHidden;
  }
  return said;
};
