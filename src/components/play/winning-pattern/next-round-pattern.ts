/** Full House is how a round goes on after its first prize. The next round begins with the pattern that was chosen before. */
import type { GameSettings } from '../../../../lib/common/game/settings.ts';

type Pattern = Pick<GameSettings, 'winning_pattern_type' | 'custom_pattern_id'>;

/** Phone calls are checked in a window of their own, and a laptop may be restarted before the round is put away. */
const KEY = 'pattern_before_full_house';

export const continueToFullHouse = async () => {
  const { winning_pattern_type, custom_pattern_id } = await coreAPI.settings.getGame();
  await coreAPI.settings.updateGame({ winning_pattern_type: 'full', custom_pattern_id: null });
  if (winning_pattern_type === 'full') return;
  localStorage.setItem(KEY, JSON.stringify({ winning_pattern_type, custom_pattern_id } satisfies Pattern));
};

/** What is to be saved at the end of a round; nothing when the host has chosen another pattern since. */
export const patternForNextRound = (settings: Pattern | undefined): Partial<Pattern> => {
  const kept = localStorage.getItem(KEY);
  localStorage.removeItem(KEY);
  return kept && settings?.winning_pattern_type === 'full' ? JSON.parse(kept) : {};
};
