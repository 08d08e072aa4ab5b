/** What the core remembers of the round besides its tables. A restart forgets it. */
import type { CardKind, ConfirmedWin } from '../../lib/common/players/wins.ts';
import { announce, on } from '../events.ts';

let firstSongAt: string | null = null;
let confirmed: readonly ConfirmedWin[] = [];

/** When the round's first song began; null when that was before this run. */
export const roundFirstSongAt = (): string | null => firstSongAt;

export const noteFirstSong = () => {
  firstSongAt = new Date().toISOString();
};

/** The wins that checks have confirmed. The table of wins stays empty while Player Passes are off. */
export const roundWins = (): readonly ConfirmedWin[] => confirmed;

/** Tells the host from now on that the card's win is confirmed, on this pattern and for this kind of card. */
export const noteBingoIndicatorWin = (
  cardNumber: number,
  patternType: string | null,
  customPatternId: string | null | undefined,
  source: CardKind,
) => {
  if (!Number.isInteger(cardNumber)) return;
  const win = {
    cardNumber,
    patternType: patternType || 'horizontal',
    customPatternId: customPatternId || null,
    source,
  };
  confirmed = [...confirmed, win];
  announce('round-changed');
};

on('round-changed', (over) => {
  if (!over) return;
  confirmed = [];
  if (over === 'new-round') firstSongAt = null;
});
