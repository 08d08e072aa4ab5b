/** The player's claim: numbers are read back before they count, and what counts is what the host's computer answers. */
import type { ClaimMode, RoundClaim, RoundClaimed } from '../../lib/common/claims/answers.ts';
import { confirmSentence } from '../../lib/common/claims/confirm-sentence.ts';
import { ask } from '../shared/ask.ts';
import { find } from '../shared/find.ts';
import { say, UNREACHABLE } from '../shared/message.ts';
import { showView } from '../shared/views.ts';
import { chosenCount, typedNumbers } from './offer.ts';
import { cardsInWords, placeInWords } from './words.ts';

const showDone = (claimed: Partial<RoundClaimed>) => {
  // The answer may lack fields, so the count and the list have defaults that can be put into
  // words.
  const { cards = 0, cardNumbers = [], playlistName } = claimed;
  find('where').textContent = placeInWords(claimed.roundLabel, claimed.venueName);
  find('counted').textContent =
    `Counted with ${cardsInWords(cardNumbers, cards)}${playlistName ? ` on ${playlistName}` : ''}.`;
  showView('done');
};

/** Undefined once the player is counted, else why not. */
const send = async (claim: RoundClaim): Promise<string | undefined> => {
  try {
    const { ok, body } = await ask<RoundClaimed>('/api/claim/round', claim);
    // Both the HTTP status and the body must report success. An empty message gives way to the
    // general one.
    if (!ok || !body.success) return body.message || 'That did not work. Ask the host for help.';
    showDone(body);
    return undefined;
  } catch {
    // Turning exceptions into text means that `submit` always gets past its await and enables the
    // button again.
    return UNREACHABLE;
  }
};

/**
 * To be called once a load: a second call would add a second set of listeners, and one press would
 * send two claims.
 */
export const watchClaim = (code: string, mode: ClaimMode | null) => {
  const submit = async (pressed: HTMLButtonElement) => {
    const numbers = typedNumbers() ?? [];
    // Disabled before the request starts, so a second press cannot send the claim again while it
    // is under way.
    pressed.disabled = true;
    say('');
    // Three typed numbers count as 3 cards; with none typed, the chosen count is sent beside an
    // empty list.
    const refusal = await send({ code, mode, cards: numbers.length || chosenCount(), cardNumbers: numbers });
    pressed.disabled = false;
    if (!refusal) return;
    // Where the numbers can be corrected.
    if (!find('confirm').hidden) showView('claim');
    say(refusal);
  };

  find('form').addEventListener('submit', (event) => {
    event.preventDefault();
    const numbers = typedNumbers();
    // Without numbers to read back the claim goes off at once. Otherwise only the yes button sends
    // it.
    if (!numbers) submit(find<HTMLButtonElement>('submit'));
    else if (numbers.length === 0) say('Enter the number printed on each of your cards.');
    else {
      find('sentence').textContent = confirmSentence(numbers);
      showView('confirm');
    }
  });
  find('yes').addEventListener('click', () => submit(find<HTMLButtonElement>('yes')));
  find('back').addEventListener('click', () => {
    showView('claim');
    say('');
  });
};
