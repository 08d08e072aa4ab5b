/*
 * Counts a player in for the current round, with printed cards they type or with those dealt to
 * their phone. `claimRound` checks the Pass, the playlist and the count in that order, then
 * decides between paper and phone. Typed numbers go through `paperCards`, which refuses the whole
 * claim if one of them fails. Just then are attendance and card claims written, in one
 * transaction. Refusals are 409 and carry a `reason` for the page beside the message.
 */
import { cardRefusalMessage, validateCardNumbers } from '../../lib/claims/card-numbers.ts';
import { type ClaimRefusal, isPaperClaim, refusalMessage } from '../../lib/claims/round-claim.ts';
import type { RoundClaimed } from '../../lib/common/claims/answers.ts';
import { Refusal } from '../../lib/http/refusal.ts';
import { row, transaction } from '../database/index.ts';
import { announce } from '../events.ts';
import { currentDigitalGame, tonightsGame } from '../game/index.ts';
import { paperCardHolder, passWithCode, recordAttendance, takePaperCards } from '../participation/index.ts';
import { issuedCardCount, phoneCardHolders } from './phone-cards.ts';
import { roundContext } from './round-context.ts';
import { claimedCards, claimMode, maxCards } from './round-view.ts';

/** More fields than any page has. */
const MOST_ENTRIES = 20;

const refused = (message: string, reason: string) => new Refusal(409, message, { details: { reason } });
const refusedFor = (reason: ClaimRefusal) => refused(refusalMessage(reason), reason);

/**
 * `String()` throws on an object such as `{ toString: 1 }`, so whatever is not text or a number
 * becomes an empty entry.
 */
const typed = (entry: unknown): string => (typeof entry === 'string' || typeof entry === 'number' ? String(entry) : '');

/** The printed cards that the player typed, every one of them theirs to claim. */
const paperCards = (
  entries: unknown,
  claim: { passId: string; gameHistoryId: string | null; playlistId: string | null },
): number[] => {
  const onPhones = phoneCardHolders();
  const checked = validateCardNumbers({
    entries: Array.isArray(entries) ? entries.slice(0, MOST_ENTRIES).map(typed) : [],
    exists: (number) => !!row('SELECT 1 FROM cards WHERE playlistId = ? AND cardNumber = ?', claim.playlistId, number),
    // Phones come before paper. A guest's card is held by a name that stands for no Pass, so it is
    // not the claimant's own.
    heldBy: (number) => onPhones.get(number) ?? paperCardHolder(claim.gameHistoryId, number),
    passId: claim.passId,
    maxCards: maxCards(),
  });
  if (checked.ok) return checked.numbers;
  throw refused(cardRefusalMessage(checked.reason, checked.number), checked.reason);
};

/**
 * Counts a player in for the round. Nothing waits between the look at who holds a card and the writing down: of any number who
 * type the same one, the first has it.
 */
export const claimRound = (body: Record<string, unknown>): RoundClaimed => {
  const pass = passWithCode(body.code);
  const context = roundContext();
  if (!pass) throw refusedFor('not-identified');
  if (!context.playlistId) throw refusedFor('no-game');
  // Written as a negation so that NaN, from a missing or unreadable count, is refused too. The
  // count is just checked: what is written comes from the typed numbers or the dealt cards.
  if (!(Math.round(Number(body.cards)) >= 1)) throw refusedFor('bad-card-count');
  const passId = pass.id;

  const issued = issuedCardCount(passId);
  const hasNumbers = Array.isArray(body.cardNumbers) && body.cardNumbers.length > 0;
  const phoneGame = currentDigitalGame !== null;
  const paper = isPaperClaim({ phoneGame, mode: claimMode(body.mode), hasNumbers, issued });
  if (!paper && issued === null) throw refusedFor('no-cards-issued');
  const cardNumbers = paper ? paperCards(body.cardNumbers, { ...context, passId }) : [];

  // Has to be read before the attendance is written, or a first claim would look like a repeated
  // one.
  const alreadyClaimed = claimedCards(passId, context.gameHistoryId) !== null;
  const { playlistId, playlistName } = context;
  // The context may hold no game yet, so the id used from here on is the one from `tonightsGame`.
  const gameHistoryId = transaction(() => {
    const game = tonightsGame();
    recordAttendance({
      passId,
      game,
      cardsPlayed: paper ? cardNumbers.length : (issued ?? 1),
      source: paper ? 'paper' : 'digital',
      playlistName,
    });
    if (paper && game.id) takePaperCards({ passId, gameHistoryId: game.id, playlistId, cardNumbers });
    return game.id;
  });
  announce('round-changed');
  return {
    success: true,
    displayName: pass.display_name,
    cards: claimedCards(passId, gameHistoryId) ?? 0,
    cardNumbers,
    roundLabel: context.round?.label ?? null,
    venueName: context.venueName,
    playlistName,
    alreadyClaimed,
  };
};
