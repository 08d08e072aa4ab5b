/** The relay turns a phone away for reasons of its own. */
import type { RelayRefusal } from '../../../lib/common/phone-game/relay-events.ts';
import { withDigits } from '../../../lib/common/players/look-alikes.ts';
import { forgetCodeInUrl } from '../address/address-bar.ts';
import { hideWaitingMessage } from '../boxes/boxes.ts';
import { showNotice } from '../boxes/notice.ts';
import { hideConnectionBanner, showConnectionBanner } from '../connection/banner.ts';
import { connectAgain, connectTo } from '../connection/page-socket.ts';
import { forgetTabGame, tabWasIn } from '../connection/reason.ts';
import type { PageSocket } from '../connection/socket-type.ts';
import { codeField } from '../elements.ts';
import { pressJoin } from '../join/join.ts';
import { setJoinButtonBusy } from '../join/join-button.ts';
import { returnToJoinForm } from '../join/leave-seat.ts';
import { state } from '../state.ts';
import { forgetSavedGame } from '../storage/saved-game.ts';
import { seatHeldElsewhere } from '../storage/seats.ts';
import { onGameOver } from './game-over.ts';

const BUSY_RETRY_MS = 15_000;
const BUSY_MESSAGE = 'The game is very busy. Trying again shortly. Keep this page open.';
const HELD_MESSAGE =
  'Your game is open in another tab. Go back to that tab to keep playing. If you closed it, press Join.';
const ENDED_MESSAGE = 'That game has finished. If the host has started a new round, scan the new code.';
const NO_GAME_MESSAGE = 'Invalid game code or no active game';

const tryAgainLater = (socket: PageSocket) => {
  showConnectionBanner(BUSY_MESSAGE, 0, 'info');
  connectAgain(socket, BUSY_RETRY_MS);
};

/** Back from an old page of this tab's history: the player goes on in the game they came from. */
const goBackToGame = (code: string) => {
  forgetSavedGame();
  forgetTabGame();
  state.socket?.disconnect();
  location.replace(`/digital?code=${encodeURIComponent(code)}`);
};

const leaveDeadGame = (held: string | null) => {
  forgetTabGame();
  hideWaitingMessage();
  setJoinButtonBusy(false);
  connectTo(null);
  // The saved game lies under the code that is dropped next.
  forgetSavedGame();
  state.gameCode = null;
  forgetCodeInUrl();
  returnToJoinForm();
  if (held) codeField.value = held;
};

/** Tries the code with digits for the letters that look like them. As typed it had its try: codes may have these letters. */
const joinByDigits = (code: string | null): boolean => {
  const other = code && withDigits(code);
  if (!other || other === code) return false;
  leaveDeadGame(null);
  codeField.value = other;
  pressJoin();
  return true;
};

export const onRelayRefusal = (socket: PageSocket, refusal: RelayRefusal | undefined) => {
  if (refusal === 'rate-limited' || refusal === 'full') tryAgainLater(socket);
  if (refusal !== 'ended' && refusal !== 'no-game') return;
  // Waiting cannot help, so nothing may tell the player to wait.
  state.relayRefused = true;
  hideConnectionBanner();
  const held = seatHeldElsewhere();
  if (held && tabWasIn(held)) goBackToGame(held);
  else if (refusal === 'ended' && state.playerId && !held) onGameOver();
  else if (refusal === 'no-game' && state.joinPressed && !held && joinByDigits(state.gameCode)) return;
  else {
    showNotice(held ? HELD_MESSAGE : refusal === 'ended' ? ENDED_MESSAGE : NO_GAME_MESSAGE);
    leaveDeadGame(held);
  }
};
