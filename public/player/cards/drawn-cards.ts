import type { PhoneCard } from '../../../lib/common/phone-game/protocol.ts';

export interface DrawnCard {
  card: PhoneCard;
  /** Row by row. */
  squares: HTMLElement[];
}

/** The cards that are in the page now. */
export const drawnCards: DrawnCard[] = [];
