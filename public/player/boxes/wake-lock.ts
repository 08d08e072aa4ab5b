/** Keeps the screen on while the player's cards show: someone on auto-mark may not touch the phone for a whole game. */
import { cardsView } from '../elements.ts';
import { state } from '../state.ts';

let wakeLock: WakeLockSentinel | null = null;
let asking = false;
/** A lock that was asked for before the last release is let go when it comes. */
let releases = 0;
let tappedMeanwhile = false;
let lastError = '';
/** Some browsers grant a lock only within seconds of a tap, until they have granted the first one. */
let granted = false;
/** Stays true when the lock goes because the page went out of sight. */
let heldOnScreen = false;

const supported = () => 'wakeLock' in navigator;
const inView = () => document.visibilityState === 'visible';

export const cardsShowing = () => !cardsView.hidden && state.cardsData.length > 0;

const letGo = (lock: WakeLockSentinel) => lock.release().catch(() => {});

const keep = (lock: WakeLockSentinel) => {
  wakeLock = lock;
  if (inView()) heldOnScreen = true;
  lock.addEventListener('release', () => {
    if (wakeLock !== lock) return;
    wakeLock = null;
    if (inView()) heldOnScreen = false;
  });
};

export const requestWakeLock = async (): Promise<void> => {
  if (wakeLock || asking) return;
  if (!supported()) {
    console.warn('This browser cannot keep the screen on.');
    return;
  }
  const releasesBefore = releases;
  asking = true;
  tappedMeanwhile = false;
  try {
    const lock = await navigator.wakeLock.request('screen');
    asking = false;
    granted = true;
    lastError = '';
    if (releases === releasesBefore) keep(lock);
    else letGo(lock);
  } catch (error) {
    asking = false;
    // Asked again at once, the request carries the tap that came while it was on its way.
    if (tappedMeanwhile) return wakeLockOnTap();
    if (String(error) !== lastError) console.warn('The screen may go dark:', error);
    lastError = String(error);
  }
};

export const releaseWakeLock = () => {
  const lock = wakeLock;
  releases += 1;
  wakeLock = null;
  heldOnScreen = false;
  if (lock) letGo(lock);
};

/** At every tap. Without cards to show it asks once, so that the browser grants the real lock later without a tap. */
export const wakeLockOnTap = async (): Promise<void> => {
  if (!supported() || wakeLock) return;
  if (asking) {
    tappedMeanwhile = true;
    return;
  }
  if (!cardsShowing() && granted) return;
  await requestWakeLock();
  if (wakeLock && !cardsShowing()) releaseWakeLock();
};

/** When the page comes back into view: the browser took the lock away and never gives it back by itself. */
export const retakeWakeLock = () => {
  if (!inView()) return;
  heldOnScreen = wakeLock !== null;
  if (cardsShowing()) requestWakeLock();
};

export const wakeLockState = (): 'held' | 'none' | 'unsupported' => {
  if (!supported()) return 'unsupported';
  return heldOnScreen ? 'held' : 'none';
};
