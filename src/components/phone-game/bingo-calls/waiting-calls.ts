import type { CardVerdict } from '../../../../lib/common/game/patterns.ts';
import type { BingoCallRecord, CallVerdicts } from '../../../../lib/common/phone-game/answers.ts';
import { winsNow } from '../../../../lib/common/phone-game/check-words.ts';

/** The verdicts as the core last told them, and when that was. */
export interface KnownVerdicts {
  readonly verdicts: CallVerdicts;
  readonly receivedAt: number;
  readonly failed: boolean;
}

/** The verdict on a waiting call; null when there is none to be had, "reading" while it is on its way. */
export const verdictOn = (
  { callId, timeCalled }: BingoCallRecord,
  { verdicts, receivedAt, failed }: KnownVerdicts,
): readonly CardVerdict[] | null | 'reading' => {
  if (failed) return null;
  if (Object.hasOwn(verdicts, callId)) return verdicts[callId] ?? null;
  return receivedAt > 0 && Date.parse(timeCalled) <= receivedAt ? null : 'reading';
};

/** Also when nobody can tell yet. */
export const mayHaveWon = (verdict: ReturnType<typeof verdictOn>): boolean =>
  !Array.isArray(verdict) || verdict.some(winsNow);
