/** What the phone game has dealt, which counts for more than anything a phone says. */
import { row, rows } from '../database/index.ts';
import { currentDigitalGame } from '../game/index.ts';
import { issuedCardsOf } from '../phone-game/index.ts';

interface Hand {
  issuedCards: string | null;
  pass_id: string | null;
}

/** How many cards the player holds on their phone; null when they have no seat in the game. */
export const issuedCardCount = (passId: string | undefined): number | null => {
  if (!passId || !currentDigitalGame) return null;
  const seat = row<Hand>(
    `SELECT * FROM players WHERE gameId = ? AND pass_id = ? AND status = 'accepted' ORDER BY rowid DESC LIMIT 1`,
    currentDigitalGame.id,
    passId,
  );
  // Whoever has a seat has a card, also when the list of them is damaged.
  return seat ? Math.max(1, issuedCardsOf(seat).length) : null;
};

/** Stands for a player without a Pass. */
const GUEST = 'guest';

/** Who holds each dealt card. */
export const phoneCardHolders = (): ReadonlyMap<number, string> => {
  const hands = rows<Hand>(
    `SELECT * FROM players WHERE gameId = ? AND status = 'accepted'`,
    currentDigitalGame?.id ?? null,
  );
  return new Map(hands.flatMap((hand) => issuedCardsOf(hand).map((card) => [card, hand.pass_id ?? GUEST] as const)));
};
