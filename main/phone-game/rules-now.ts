import { row } from '../database/index.ts';
import type { DigitalGame } from '../game/index.ts';
import { readPatternRule } from '../play/index.ts';
import type { Seat } from './seats.ts';

/** Changes whenever the winning pattern does. */
export const patternKeyNow = (): string => {
  const { patternType, customPatternId, customMask, missing } = readPatternRule();
  return missing ? '' : [patternType, customPatternId, JSON.stringify(customMask)].join(':');
};

/** A win of this card on the pattern in force. */
export const winKey = (cardNumber: number): string => `${cardNumber}:${patternKeyNow()}`;

/** All that decides whether the player has won. */
export const verdictRests = (game: DigitalGame, { issuedCards }: Seat): string =>
  [game.playedVideos.length, issuedCards, patternKeyNow()].join(' ');

/** Whether phones mark the songs for their players now. */
export const autoMarkOnNow = (): boolean =>
  row<{ mark: number }>('SELECT digital_auto_mark AS mark FROM game_settings LIMIT 1')?.mark === 1;
