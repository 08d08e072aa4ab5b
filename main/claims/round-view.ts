import { isPaperClaim } from '../../lib/claims/round-claim.ts';
import type { ClaimGameContext, ClaimMode } from '../../lib/common/claims/answers.ts';
import { row } from '../database/index.ts';
import { currentDigitalGame, digitalDefaultCards, gameSettings } from '../game/index.ts';
import { paperCardsOf, passWithCode } from '../participation/index.ts';
import { issuedCardCount } from './phone-cards.ts';
import { roundContext } from './round-context.ts';

/** The most cards a player may claim. */
export const maxCards = (): number => Math.max(1, Math.trunc(Number(gameSettings().digital_game_max_cards)) || 2);

export const claimMode = (named: unknown): ClaimMode | null =>
  named === 'paper' || named === 'digital' ? named : null;

/** With how many cards a player is counted in a game; null when they are not, or not any more. */
export const claimedCards = (passId: string | undefined, gameHistoryId: string | null): number | null =>
  row<{ cards: number }>(
    'SELECT cards_played AS cards FROM attendance WHERE pass_id = ? AND game_history_id = ? AND voided_at IS NULL',
    passId ?? null,
    gameHistoryId,
  )?.cards ?? null;

/** The round as it is offered to a player. Their code opens nothing but their own part in it. */
export const roundView = (code: string | null, named: string | null): ClaimGameContext => {
  const { gameHistoryId, playlistId, venueName, playlistName, round } = roundContext();
  const pass = passWithCode(code);
  const issuedCards = issuedCardCount(pass?.id);
  const phoneGame = currentDigitalGame !== null;
  const paper = isPaperClaim({ phoneGame, mode: claimMode(named), hasNumbers: false, issued: issuedCards });
  const claimed = claimedCards(pass?.id, gameHistoryId);
  return {
    live: playlistId !== null,
    venueName,
    playlistName,
    roundLabel: round?.label ?? null,
    mode: paper ? 'paper' : 'digital',
    gameLive: phoneGame,
    gameCode: currentDigitalGame?.code ?? null,
    displayName: pass?.display_name ?? null,
    defaultCards: digitalDefaultCards(),
    maxCards: maxCards(),
    alreadyClaimed: claimed !== null,
    claimedCards: claimed,
    issuedCards,
    needsCardNumbers: paper,
    cardNumbers: paperCardsOf(pass?.id ?? null, gameHistoryId),
  };
};
