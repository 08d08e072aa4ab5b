/** Carries out what the host presses on the phone. */
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { RemotePress } from '../../../../lib/common/remote/commands.ts';
import { toast } from '../../../ui/index.ts';
import { checkFromRemote, endFromRemote, openCheck } from '../check-winner/card-check.ts';
import { playEngine } from '../play-engine.ts';
import { playStore } from '../play-store.ts';
import { soundEffectPlayer } from '../sounds/sound-effect-player.ts';

const isBusy = () => {
  const { dialog } = playStore.getState();
  return dialog !== null && dialog !== 'check';
};

const refuse = (message: string) => coreAPI.remote.reportCheck({ state: 'refused', message });

const playSound = async (soundId: string) => {
  try {
    const sound = await coreAPI.sounds.get(soundId);
    if (sound) await soundEffectPlayer.play(sound, 'remote');
  } catch (error) {
    console.error('[remote] could not play a sound:', errorMessage(error));
  }
};

export const carryOut = (press: RemotePress) => {
  switch (press.action) {
    case 'playpause':
      return playEngine.togglePlayPause();
    case 'pause':
      return playEngine.isPlaying && playEngine.togglePlayPause();
    case 'next':
      return playEngine.skipToNext();
    case 'fadetonext':
      return playEngine.fadeToNext();
    case 'checkbingo':
      return isBusy() || openCheck();
    case 'check-card':
      if (!playEngine.isGameStarted) return refuse('Start the game on the laptop first.');
      if (isBusy()) return refuse('Close the open window on the laptop first.');
      return checkFromRemote(press.cardNumber);
    case 'end-check':
      return endFromRemote(press.fullHouse);
    case 'play-sound':
      return playSound(press.soundId);
    case 'stop-sound':
      return soundEffectPlayer.stop();
  }
};

const WARNING_MS = 60_000;
let lastWarning = Number.NEGATIVE_INFINITY;

/** Somebody else may be trying to get hold of the remote. */
export const warnOfPins = ({ count }: { count: number }) => {
  if (count < 1 || performance.now() - lastWarning < WARNING_MS) return;
  lastWarning = performance.now();
  toast({
    title: count === 1 ? 'A wrong PIN was tried on the remote' : `${count} wrong PINs have been tried on the remote`,
    description: "If that wasn't you, open Remote, then Stop Remote and Start Remote for a new PIN.",
    variant: 'destructive',
  });
};
