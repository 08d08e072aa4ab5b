/** Which player holds which printed card in a game, as the players typed it. */
import { randomUUID } from 'node:crypto';
import { playerIdentityEnabled } from '../account/index.ts';
import { insertRow, row, rows, run, transaction } from '../database/index.ts';
import { announce } from '../events.ts';

/** The player who holds this printed card, or null. */
export const paperCardHolder = (gameHistoryId: string | null, cardNumber: number | null): string | null =>
  row<{ pass: string }>(
    `SELECT pass_id AS pass FROM paper_card_claims
     WHERE game_history_id = ? AND card_number = ? AND released_at IS NULL`,
    gameHistoryId,
    cardNumber,
  )?.pass ?? null;

/** Players hold printed cards of the game under their names. */
export const hasPaperClaims = (gameHistoryId: string | null): boolean =>
  !!row('SELECT 1 FROM paper_card_claims WHERE game_history_id = ? AND released_at IS NULL LIMIT 1', gameHistoryId);

export const paperCardsOf = (passId: string | null, gameHistoryId: string | null): number[] =>
  rows<{ card: number }>(
    `SELECT card_number AS card FROM paper_card_claims
     WHERE pass_id = ? AND game_history_id = ? AND released_at IS NULL ORDER BY card_number`,
    passId,
    gameHistoryId,
  ).map(({ card }) => card);

/**
 * Gives a player these printed cards in place of those they held in the game. Fails as a whole when somebody else holds one:
 * the caller has looked, and asks again.
 */
export const takePaperCards = (claim: {
  passId: string;
  gameHistoryId: string;
  playlistId: string | null;
  cardNumbers: readonly number[];
}) => {
  if (!playerIdentityEnabled()) return;
  const { passId, gameHistoryId, playlistId, cardNumbers } = claim;
  // One moment for both, so that a card which stays reads as one unbroken hold.
  const now = new Date().toISOString();
  transaction(() => {
    run(
      'UPDATE paper_card_claims SET released_at = ? WHERE pass_id = ? AND game_history_id = ? AND released_at IS NULL',
      now,
      passId,
      gameHistoryId,
    );
    for (const cardNumber of cardNumbers) {
      insertRow('paper_card_claims', {
        id: randomUUID(),
        pass_id: passId,
        game_history_id: gameHistoryId,
        playlist_id: playlistId,
        card_number: cardNumber,
        claimed_at: now,
      });
    }
  });
  announce('participation-changed', passId);
};
