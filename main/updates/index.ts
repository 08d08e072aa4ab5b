import { handle } from '../shell/index.ts';

export const registerUpdates = () => {
  // There is no feed of releases to ask.
  handle('check-for-updates', () => ({ available: false }));
};
