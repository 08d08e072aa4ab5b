import type { BingoCallRecord } from './answers.ts';

/** A player waits once, with the first of their calls. */
export const addCall = (calls: readonly BingoCallRecord[], call: BingoCallRecord): readonly BingoCallRecord[] =>
  calls.some(({ playerId }) => playerId === call.playerId) ? calls : [...calls, call];
