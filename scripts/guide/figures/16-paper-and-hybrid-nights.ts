import { example, type Tie } from '../ties.ts';

export const figures: readonly Tie[] = [
  example`card 117 of another playlist`,
  example`with 40 players and 2 cards each up to card 80, so print from card 101 on`,
];
