/** How a check sounds and how it ends, whether a player held the card up or called from a phone. */
import { errorMessage } from '../../../../lib/common/error-message.ts';
import { winsNow } from '../../../../lib/common/phone-game/check-words.ts';
import { toast } from '../../../ui/index.ts';
import { SoundEffectPlayer } from '../sounds/sound-effect-player.ts';
import { continueToFullHouse } from '../winning-pattern/next-round-pattern.ts';

const verdictSound = new SoundEffectPlayer();

export const playVerdict = (filename: string | null) => {
  verdictSound.stop();
  if (filename) verdictSound.play({ id: filename, title: 'verdict', filename }, verdictSound);
};

export const silenceVerdict = () => verdictSound.stop();

/** Right calls that wait would be wrong ones by the new pattern. */
const callsToCheckFirst = async () => {
  const verdicts = Object.values(await coreAPI.digital.getBingoCallVerdicts());
  return verdicts.filter((cards) => cards?.some(winsNow)).length;
};

const switchToFullHouse = async () => {
  try {
    const calls = await callsToCheckFirst();
    if (calls > 0) {
      toast({
        title: 'Check the other calls first',
        description: `${calls} more ${calls === 1 ? 'player has' : 'players have'} bingo, and would lose it to Full House.`,
      });
      coreAPI.remote.reportCheck({
        state: 'refused',
        message: 'Other players have bingo too. Check their calls first.',
      });
      return;
    }
    await continueToFullHouse();
    toast({ title: 'Pattern switched to Full House' });
  } catch (error) {
    toast({ title: 'The pattern was not switched', description: errorMessage(error), variant: 'destructive' });
    coreAPI.remote.reportCheck({ state: 'refused', message: 'The pattern was not switched to Full House.' });
  }
};

/** Takes what the room sees of a check off the Game Window, if there is a verdict. The game stays paused until the host plays on. */
export const endVerdict = async (verdict: { readonly isWin: boolean } | null, { fullHouse = false } = {}) => {
  silenceVerdict();
  coreAPI.remote.reportCheck({ state: 'done' });
  if (verdict?.isWin) coreAPI.game.sendToWindow('hide-overlay-video');
  if (verdict) coreAPI.game.sendToWindow('hide-card-overlay');
  if (fullHouse) await switchToFullHouse();
};
