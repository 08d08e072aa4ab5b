import { mayLeavePage } from './leave-guard.ts';

/**
 * What a click on a sidebar entry does. Only leaving Play Game asks about a running game, and then nothing else is asked.
 */
export const followEntry = (target: string, current: string, gameStarted: boolean): 'go' | 'stay' | 'ask' => {
  if (gameStarted && current === '/play' && target !== '/play') return 'ask';
  if (target !== current && !mayLeavePage()) return 'stay';
  return 'go';
};
