import { releaseWakeLock } from '../boxes/wake-lock.ts';
import { hideRoundClaim } from '../cards/round-claim.ts';
import { hostAnswered } from '../connection/ask-host.ts';
import { cardsView, joinForm } from '../elements.ts';
import { updateButtonState } from '../play/call-bingo.ts';
import { cancelReveals } from '../play/reveal.ts';
import { askForSettings } from '../settings/ask.ts';
import { state } from '../state.ts';
import { forgetSavedGame } from '../storage/saved-game.ts';
import { applyTheme } from '../theme/apply-theme.ts';

/** Card numbers begin anew in every game: a mark that stayed would be on somebody else's card. */
export const forgetMarks = () => {
  state.playedVideos.clear();
  state.unmarkedVideos.clear();
  state.manualOverrides.clear();
  state.keptBySwitch.clear();
  state.callLocked = false;
  state.hasWinningCard = false;
};

/** The one way in which the page gives up a seat. What the player typed stays, and so do the host's settings. */
export const returnToJoinForm = () => {
  state.joinSession += 1;
  hostAnswered();
  hideRoundClaim();
  state.joinPressed = false;
  cancelReveals();
  forgetMarks();
  state.cardsData = [];
  state.playerId = null;
  forgetSavedGame();
  applyTheme(null);
  cardsView.hidden = true;
  updateButtonState();
  releaseWakeLock();
  joinForm.hidden = false;
  // While the page is still at a game, its theme and its card counts come back.
  askForSettings(state.socket);
};
