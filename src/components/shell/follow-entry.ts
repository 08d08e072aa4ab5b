import { type LeaveQuestion, leaveQuestion } from './leave-guard.ts';

const LEAVE_GAME: LeaveQuestion = {
  title: 'Leave the game?',
  text: "A game is running. Leaving Play Game stops the current song — you'll need to advance to the next song when you come back. Stop the game first if you're done.",
  confirm: 'Leave anyway',
  cancel: 'Stay',
  destructive: true,
};

const CLOSE_GAME: LeaveQuestion = {
  ...LEAVE_GAME,
  text: "A game is running. Without this window the room hears nothing, and nobody can play on or check a card. Stop the game first if you're done.",
};

/** What has to be asked before the whole window closes, whichever screen is shown. */
export const questionBeforeClosing = (gameStarted: boolean): LeaveQuestion | null =>
  gameStarted ? CLOSE_GAME : leaveQuestion();

/** What has to be asked before a sidebar entry is followed. Only leaving Play Game asks about a running game. */
export const questionBefore = (target: string, current: string, gameStarted: boolean): LeaveQuestion | null => {
  if (target === current) return null;
  return gameStarted && current === '/play' ? LEAVE_GAME : leaveQuestion();
};
