/** Carries out what the host presses on the phone. */
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { RemotePress } from '../../../../lib/common/remote/commands.ts';
import { toast } from '../../../ui/index.ts';
import { checkFromRemote, endFromRemote } from '../check-winner/card-check.ts';
import { playStore } from '../play-store.ts';
import { soundEffectPlayer } from '../sounds/sound-effect-player.ts';
import { mayPress, PRESSES, type Press, pressFromPhone } from './presses.ts';

const playSound = async (soundId: string) => {
  try {
    const sound = await coreAPI.sounds.get(soundId);
    if (sound) await soundEffectPlayer.play(sound, 'remote');
  } catch (error) {
    console.error('[remote] could not play a sound:', errorMessage(error));
  }
};

/** Why a press comes to nothing, in words for the phone. */
const refusalOf = (press: Press) => {
  if (!mayPress(press)) return 'Start the game on the laptop first.';
  const { dialog } = playStore.getState();
  if (press.changesSong && dialog === 'check') return 'End the check on screen first.';
  if (press.opens && dialog !== null && dialog !== press.opens) return 'Close the open window on the laptop first.';
};

const steer = (press: Press, act = press.act) => {
  const message = refusalOf(press);
  return message ? coreAPI.remote.reportCheck({ state: 'refused', message }) : act();
};

export const carryOut = (press: RemotePress) => {
  switch (press.action) {
    case 'check-card':
      return steer(PRESSES.checkWinner, () => checkFromRemote(press.cardNumber));
    case 'end-check':
      return endFromRemote(press.fullHouse);
    case 'play-sound':
      return playSound(press.soundId);
    case 'stop-sound':
      return soundEffectPlayer.stop();
    default: {
      const pressed = pressFromPhone(press.action);
      return pressed && steer(pressed);
    }
  }
};

const WARNING_MS = 60_000;
let lastWarning = Number.NEGATIVE_INFINITY;
/** Unknown to a page that has just been loaded: the core tells it again what the host may have been told before. */
let knownCount: number | undefined;

/** Somebody else may be trying to get hold of the remote. */
export const warnOfPins = ({ count }: { count: number }) => {
  const hasGrown = knownCount !== undefined && count > knownCount;
  knownCount = count;
  if (!hasGrown || performance.now() - lastWarning < WARNING_MS) return;
  lastWarning = performance.now();
  toast({
    title: count === 1 ? 'A wrong PIN was tried on the remote' : `${count} wrong PINs have been tried on the remote`,
    description: "If that wasn't you, open Remote, then Stop Remote and Start Remote for a new PIN.",
    variant: 'destructive',
  });
};
