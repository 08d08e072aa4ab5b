/** The calls, checks and sounds that the host's phones show. */

import { errorMessage } from '../../lib/common/error-message.ts';
import type { RemoteCheckKind, RemoteSnapshot } from '../../lib/common/remote/snapshot.ts';
import type { SoundEffect } from '../../lib/common/sounds/sounds.ts';
import {
  buildRemoteSnapshot,
  emptyChecks,
  nextChecks,
  type RemoteCheckEvent,
  shownCheck,
} from '../../lib/remote/remote-bingo.ts';
import { rows } from '../database/index.ts';
import { onceATurn } from '../events.ts';
import { currentDigitalGame } from '../game/index.ts';
import { callVerdicts, waitingCalls } from '../phone-game/index.ts';
import { bingoCallsWindow } from '../windows/index.ts';
import { type RemotePhone, remoteAudience, remoteNotice, tellPhones } from './phones.ts';

/** How long a window may take to answer a Check that it was sent. */
const REMOTE_DISPATCH_TIMEOUT_MS = 10_000;

/** Kept over a stop of the remote: what is on the laptop's screen then is there still. */
export let remoteChecks = emptyChecks();

const readSnapshot = (): RemoteSnapshot =>
  buildRemoteSnapshot({
    calls: waitingCalls(),
    verdicts: callVerdicts(),
    check: shownCheck(remoteChecks),
    sounds: rows<SoundEffect>('SELECT * FROM sound_effects'),
    gameLive: currentDigitalGame !== null,
    clearOffered: bingoCallsWindow() !== null || !!currentDigitalGame?.alertOnPhones,
  });

/** What all phones have, as text. */
let remoteBingoSent = '';

/** Before other phones come, who have nothing yet. */
export const forgetRemoteBingo = () => {
  remoteBingoSent = '';
};

const push = () => {
  if (remoteAudience() === 0) return forgetRemoteBingo();
  try {
    const snapshot = readSnapshot();
    const text = JSON.stringify(snapshot);
    if (text === remoteBingoSent) return;
    remoteBingoSent = text;
    tellPhones('bingo', snapshot);
  } catch (error) {
    console.error('Mobile remote: could not update its calls:', errorMessage(error));
  }
};

/** Shows the phones how things are on the next turn, if they do not know. */
export const pushRemoteBingo = onceATurn(push);

/** For a phone that has just signed in or woken up. */
export const sendRemoteBingo = (phone: RemotePhone) => {
  try {
    phone.emit('bingo', readSnapshot());
  } catch (error) {
    console.error('Mobile remote: could not send its calls:', errorMessage(error));
  }
};

/** Says why a press comes to nothing, and shows how things are: the phone may have been behind. */
export const refusePress = (message: string) => {
  remoteNotice(message);
  pushRemoteBingo();
};

export const applyRemoteCheck = (kind: RemoteCheckKind, event: RemoteCheckEvent) => {
  const { checks, notice } = nextChecks(remoteChecks, kind, event);
  remoteChecks = checks;
  if (notice) remoteNotice(notice);
  pushRemoteBingo();
};

const expiries: { [Kind in RemoteCheckKind]?: NodeJS.Timeout } = {};

/** A Check counts as running before its window is sent it, so that no second one can start meanwhile. */
export const dispatchRemoteCheck = (kind: RemoteCheckKind, details: { cardNumber?: number; playerName?: string }) => {
  applyRemoteCheck(kind, { state: 'dispatched', ...details });
  clearTimeout(expiries[kind]);
  expiries[kind] = setTimeout(() => {
    const message = 'The laptop did not answer that Check. Look at the laptop, then try again.';
    applyRemoteCheck(kind, { state: 'expired', message });
  }, REMOTE_DISPATCH_TIMEOUT_MS).unref();
};
