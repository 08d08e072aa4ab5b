/** The page on the host's phone: presses the laptop's buttons, and draws what the laptop reports. */
import './remote.css';

import type { RemoteCheck, RemoteSnapshot } from '../lib/common/remote/snapshot.ts';
import type { RemoteStatus } from '../lib/common/remote/status.ts';
import { drawCalls, followCalls } from './calls.ts';
import { followConnection } from './connection.ts';
import { bringCallsIntoView, bringResultIntoView } from './in-view.ts';
import { showNotice } from './notice.ts';
import { drawPaper, followPaper } from './paper.ts';
import { drawResult, followResult } from './result.ts';
import { followSignIn } from './sign-in.ts';
import { socket } from './socket.ts';
import { drawSong, followTransport } from './song.ts';
import { drawSounds, followSounds } from './sounds.ts';
import { followThumb, keepUnderThumb } from './under-thumb.ts';

const NEW_CALL_VIBRATION = [300, 150, 300];

let playing = false;
let gameStarted = false;
let bingo: RemoteSnapshot = { calls: [], check: null, sounds: [], gameLive: false, clearOffered: false };
/** False until the laptop has told of the calls that were there before the page. */
let told = false;
const seenCalls = new Set<string>();

const drawStatus = (status: RemoteStatus) => {
  playing = status.isPlaying;
  gameStarted = status.isGameStarted;
  drawSong(status);
  drawCalls(bingo, playing);
  drawPaper(gameStarted, bingo.check);
};

const drawBingo = () => {
  drawCalls(bingo, playing);
  drawResult(bingo.check);
  drawSounds(bingo.sounds);
  drawPaper(gameStarted, bingo.check);
};

/** The same while the phone shows the same of a check. */
const keyOf = (check: RemoteCheck | null) =>
  check && [check.kind, check.cardNumber, check.playerName, check.busy].join('|');

const hearBingo = (snapshot: RemoteSnapshot) => {
  const before = bingo.check;
  const isFirst = !told;
  const unseen = snapshot.calls.filter(({ callId }) => !seenCalls.has(callId));
  for (const { callId } of unseen) seenCalls.add(callId);
  const arrived = !isFirst && unseen.length > 0;
  told = true;
  bingo = snapshot;
  if (arrived) navigator.vibrate?.(NEW_CALL_VIBRATION);

  keepUnderThumb(drawBingo);
  if (bingo.check) {
    if (keyOf(bingo.check) !== keyOf(before)) bringResultIntoView();
    // A call may have come in during the check.
  } else if (arrived || (bingo.calls.length > 0 && (isFirst || before))) bringCallsIntoView();
};

socket.on('status', (status) => keepUnderThumb(() => drawStatus(status)));
socket.on('bingo', hearBingo);
socket.on('notice', ({ message }) => showNotice(message));
followSignIn();
followConnection();
followTransport();
followPaper();
followResult();
followCalls();
followSounds();
followThumb();
drawPaper(gameStarted, null);
