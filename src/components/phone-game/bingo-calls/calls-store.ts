/*
 * Keeps the waiting calls, their verdicts, the running check and its result in a store outside
 * React, together with the actions that change them. followCalls fills it from the core and keeps
 * it current. checkCall takes a call to a result, and endCheck takes that result down again.
 * Presses in the window and commands from the remote end in the same functions, and reportCheck
 * tells the remote how a check goes.
 */
import { createStore } from 'zustand/vanilla';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { BingoCallRecord, CallVerdicts } from '../../../../lib/common/phone-game/answers.ts';
import type { RemoteCallsCommand } from '../../../../lib/common/remote/commands.ts';
import { toast } from '../../../ui/index.ts';
import { endVerdict, playVerdict, silenceVerdict } from '../../play/check-winner/end-of-check.ts';
import type { CheckResult } from './bingo-check-result.tsx';
import type { KnownVerdicts } from './waiting-calls.ts';

interface CallsState {
  /** All of them: when a player's first one goes, such as with its card, the next one stands in its place. */
  readonly calls: readonly BingoCallRecord[];
  /**
   * A receivedAt of 0 means that no verdicts have come yet, which verdictOn reads as still on
   * their way.
   */
  readonly known: KnownVerdicts;
  /** The call being checked. */
  readonly checking: string | null;
  readonly result: CheckResult | null;
}

/** A press on the host's phone reads what is on screen at that very moment, so it stands here and not in the page's parts. */
export const callsStore = createStore<CallsState>(() => ({
  calls: [],
  known: { verdicts: {}, receivedAt: 0, failed: false },
  checking: null,
  result: null,
}));

const { getState, setState } = callsStore;
const { reportCheck } = coreAPI.remote;

/**
 * The same call can come both from the first read and as an event; its callId keeps it from being
 * listed twice.
 */
const keepCall = (calls: readonly BingoCallRecord[], call: BingoCallRecord) =>
  calls.some(({ callId }) => callId === call.callId) ? calls : [...calls, call];

const dropCall = (callId: string) =>
  setState(({ calls }) => ({ calls: calls.filter((call) => call.callId !== callId) }));

const showResult = (result: CheckResult) => {
  setState({ result });
  reportCheck({ state: 'result', ...result });
};

const checkFailed = (description: string) => toast({ title: 'Check failed', description, variant: 'destructive' });

/**
 * One check at a time: checking is set before the first await, so a second press returns at once.
 * An answer with an error gives a toast and leaves the list on screen, while a thrown error also
 * puts up a result without cards.
 */
export const checkCall = async (call: BingoCallRecord) => {
  const { callId, playerId, playerName, cardNumber } = call;
  if (getState().checking !== null) return;
  setState({ checking: callId });
  reportCheck({ state: 'busy', playerName });
  try {
    const answer = await coreAPI.game.checkBingo({ callId, playerId, cardNumber });
    if (answer.error !== undefined) {
      checkFailed(answer.error);
      reportCheck({ state: 'error', message: answer.error });
      return;
    }
    // Only an answer without an error removes the call; after a failure it stays in the list and
    // can be checked again.
    dropCall(callId);
    playVerdict(answer.resultAudioFile);
    const { isWin = false, cards = [], unseen } = answer;
    showResult({ isWin, playerName, cardNumber: answer.cardNumber ?? cardNumber, cards, unseen });
  } catch (error) {
    checkFailed(errorMessage(error));
    // The check may have put its card up before it broke off: this way the host can take it down again.
    showResult({ isWin: false, playerName, cardNumber, cards: [], error: 'The check failed on the laptop.' });
  } finally {
    // Runs after the early return as well; otherwise the check buttons would stay disabled.
    setState({ checking: null });
  }
};

export const endCheck = async (fullHouse = false) => {
  // Read before it is cleared, since endVerdict needs to know which result is ending.
  const { result } = getState();
  setState({ result: null });
  await endVerdict(result, { fullHouse });
};

export const clearCalls = async () => {
  await endCheck();
  await coreAPI.digital.clearBingoCalls();
  close();
};

const refuse = (message: string) => reportCheck({ state: 'refused', message });

const obeyRemote = (command: RemoteCallsCommand) => {
  const { calls, checking, result } = getState();
  if (command.action === 'check-call') {
    if (result || checking !== null) return refuse('End the check on screen first.');
    // The exact call comes first, then another call by the same player, and last the record that
    // the command carries. So a command for a call that has gone can still reach the player's next
    // one.
    const waiting =
      calls.find(({ callId }) => callId === command.callId) ??
      calls.find(({ playerId }) => playerId === command.playerId) ??
      command.call;
    if (!waiting) return refuse('That call is no longer waiting.');
    return checkCall(waiting);
  }
  if (command.action === 'end-check') {
    if (!result) return reportCheck({ state: 'done' });
    // Full house is passed on only if the result on screen is a win, whatever the command asks
    // for.
    return endCheck(command.fullHouse && result.isWin);
  }
  if (command.action === 'clear-calls') {
    if (checking !== null) return refuse('Wait for the check to finish first.');
    return clearCalls();
  }
};

const keepVerdicts = (verdicts: CallVerdicts) =>
  setState({ known: { verdicts, receivedAt: Date.now(), failed: false } });

/** Follows the waiting calls for as long as the window is open. */
export const followCalls = () => {
  const stops = [
    coreAPI.digital.onNewBingoCall((call) => setState(({ calls }) => ({ calls: keepCall(calls, call) }))),
    coreAPI.digital.onRemoveBingoCall(dropCall),
    coreAPI.digital.onBingoCallVerdicts(keepVerdicts),
    coreAPI.digital.onRemoteCallsCommand(obeyRemote),
  ];
  // The listeners are already in place, so calls that arrive during this read are kept. A read of
  // A and B with B and C already there gives A, B, C.
  coreAPI.digital.getBingoCalls().then(
    (waiting) => setState(({ calls }) => ({ calls: [...(waiting ?? []), ...calls].reduce(keepCall, []) })),
    (error) => console.error('Could not read the bingo calls:', errorMessage(error)),
  );
  coreAPI.digital.getBingoCallVerdicts().then(keepVerdicts, (error) => {
    console.error('Could not read the bingo call verdicts:', errorMessage(error));
    // Turns waiting verdicts from "reading" into none, so the rows do not wait for ever; the next
    // verdicts that arrive set it back.
    setState(({ known }) => ({ known: { ...known, failed: true } }));
  });
  return () => {
    for (const stop of stops) stop();
    silenceVerdict();
  };
};
