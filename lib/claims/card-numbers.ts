/** The card numbers that a paper player typed: all of them hold, or none does and the player reads which one to correct. */

export type CardRefusal = 'not-a-number' | 'repeated' | 'no-such-card' | 'taken' | 'too-many' | 'none-entered';

/** A mistyped number is none: shortened, it could be somebody else's card. */
export const parseCardNumber = (typed: string): number | null =>
  (/^\d{1,6}$/.test(typed.trim()) && Number(typed)) || null;

interface Submission {
  /** As typed. A player may leave fields empty. */
  entries: readonly string[];
  /** Whether tonight's deck has a card of this number. */
  exists: (cardNumber: number) => boolean;
  /** Who holds it, if anybody does. */
  heldBy: (cardNumber: number) => string | null;
  passId: string;
  maxCards: number;
}

export type CheckedNumbers =
  { ok: true; numbers: number[] } | { ok: false; reason: CardRefusal; number?: number | string };

export const validateCardNumbers = ({ entries, exists, heldBy, passId, maxCards }: Submission): CheckedNumbers => {
  const numbers: number[] = [];
  const refuse = (reason: CardRefusal, number?: number | string) => ({ ok: false, reason, number }) as const;
  for (const entry of entries) {
    if (!entry.trim()) continue;
    const number = parseCardNumber(entry);
    if (!number) return refuse('not-a-number', entry);
    if (numbers.includes(number)) return refuse('repeated', number);
    if (!exists(number)) return refuse('no-such-card', number);
    const holder = heldBy(number);
    if (holder && holder !== passId) return refuse('taken', number);
    numbers.push(number);
    if (numbers.length > maxCards) return refuse('too-many', maxCards);
  }
  return numbers.length > 0 ? { ok: true, numbers } : refuse('none-entered');
};

export const cardRefusalMessage = (reason: CardRefusal, number?: number | string): string =>
  ({
    'not-a-number': `"${number}" does not look like a card number. Check the number printed on your card.`,
    repeated: `You have entered card ${number} twice. Each card has its own number.`,
    'no-such-card': `There is no card ${number} in tonight's game. Check the number printed on your card.`,
    taken: `Card ${number} has already been claimed. Check your number, or ask the host.`,
    'too-many': `You can claim up to ${number} ${number === 1 ? 'card' : 'cards'} for this round. Ask the host if you are playing more than that.`,
    'none-entered': 'Enter the number printed on each of your cards.',
  })[reason];
