/** The list of how many cards a player may ask for. */
import { make } from '../../shared/make.ts';
import { cardCount } from '../elements.ts';
import { state } from '../state.ts';

const label = (count: number) => (count === 1 ? '1 Card' : `${count} Cards`);

/** The player's own number stays for as long as the host allows it; the host's is only where the list begins. */
export const offerCardCounts = (hostsNumber: number) => {
  const chosen = cardCount.dataset.chosen === '1' ? Number(cardCount.value) : 0;
  const most = Math.max(1, Math.trunc(state.maxCards));
  if (cardCount.length !== most) {
    const counts = Array.from({ length: most }, (_, index) => index + 1);
    cardCount.replaceChildren(...counts.map((count) => make('option', { value: String(count) }, label(count))));
  }
  const fits = chosen >= 1 && chosen <= most;
  cardCount.value = String(fits ? chosen : Math.min(most, Math.max(1, Math.trunc(hostsNumber))));
};

/** Puts the player's choice back before the host has said how many there are; it takes no more than it allows. */
export const chooseCardCount = (count: number) => {
  if (!(count >= 1)) return;
  state.maxCards = Math.max(state.maxCards, count);
  offerCardCounts(count);
  cardCount.dataset.chosen = '1';
};

export const watchCardCount = () => {
  const noteChoice = () => {
    cardCount.dataset.chosen = '1';
  };
  cardCount.addEventListener('change', noteChoice);
  // Made before this script was there.
  if (!cardCount.selectedOptions[0]?.defaultSelected) noteChoice();
};
