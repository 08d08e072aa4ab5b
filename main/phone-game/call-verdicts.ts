/** What a check would say of every waiting call, for the host's eyes alone: no phone and no screen in the room hears of it. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { type CardVerdict, judgeCards } from '../../lib/common/game/patterns.ts';
import type { BingoCallRecord, CallVerdicts } from '../../lib/common/phone-game/answers.ts';
import { untilNextWrite } from '../database/index.ts';
import { currentDigitalGame, type DigitalGame } from '../game/index.ts';
import { type PatternRule, readPatternRule } from '../play/index.ts';
import { type PushTarget, push } from '../shell/index.ts';
import { bingoCallsWindow } from '../windows/index.ts';
import { waitingCalls } from './calls.ts';
import { winKey } from './rules-now.ts';
import { cardsForPhone, seatOf, storedCardsOf } from './seats.ts';

/** The verdict on these cards by the songs of the phone game, which are not those of the round on paper. */
export const judge = (game: DigitalGame, cardNumbers: readonly number[], rule: PatternRule): CardVerdict[] => {
  const cards = cardsForPhone(game.playlistId, cardNumbers).map(({ number, grid }) => ({ cardNumber: number, grid }));
  return judgeCards(cards, game.playedVideos, rule.patternType, rule.customMask).map((verdict) =>
    verdict.isWin && game.confirmedWins.has(winKey(verdict.cardNumber)) ? { ...verdict, wonBefore: true } : verdict,
  );
};

const readCallVerdicts = (): CallVerdicts => {
  const game = currentDigitalGame;
  const calls = waitingCalls();
  if (!game || calls.length === 0) return {};
  const rule = readPatternRule();
  const refused = game.relayEnded || rule.missing;
  const verdict = (call: BingoCallRecord): CardVerdict[] | null => {
    try {
      const seat = seatOf(game.id, call.playerId);
      return refused || seat?.status !== 'accepted' ? null : judge(game, storedCardsOf(seat), rule);
    } catch (error) {
      console.error('Bingo call preview: could not judge a call:', errorMessage(error));
      return null;
    }
  };
  return Object.fromEntries(calls.map((call) => [call.callId, verdict(call)]));
};

const judged = untilNextWrite((): { verdicts?: CallVerdicts } => ({}));

/** Judged once for everybody who shows them, until the round is another. */
export const callVerdicts = (): CallVerdicts => {
  const kept = judged();
  kept.verdicts ??= readCallVerdicts();
  return kept.verdicts;
};

/** The songs of the phone game are in no table. */
export const forgetCallVerdicts = () => {
  judged().verdicts = undefined;
};

/** As the Bingo Calls window has them; it is told only of changes. */
let sent = '';

export const answerCallVerdicts = (asking: PushTarget): CallVerdicts => {
  const verdicts = callVerdicts();
  if (asking === bingoCallsWindow()) sent = JSON.stringify(verdicts);
  return verdicts;
};

export const pushCallVerdicts = () => {
  const window = bingoCallsWindow();
  if (!window) {
    sent = '';
    return;
  }
  const verdicts = callVerdicts();
  const text = JSON.stringify(verdicts);
  if (text === sent) return;
  sent = text;
  push(window, 'bingo-call-verdicts', verdicts);
};
