/*
 * Turns the core's bingo summary into the lines, rows and flags that the panel shows, keeping no
 * state of its own. Phone cards and claimed paper cards each give a count line and one row per
 * card, while unclaimed paper gives only a count line and one sentence. A bingo that still has to
 * be called or checked raises attention in its row, in the line of its group and in the whole
 * result.
 */
import type { BingoIndicatorSummary, NeededSong } from '../../../../lib/common/game/close-to-bingo.ts';
import { BINGO_STATE_TEXTS, countLine, needsText } from './close-to-bingo-texts.ts';

interface Line {
  readonly text: string;
  /** The host has something to do about it. */
  readonly attention: boolean;
}

interface CardRow {
  readonly key: string;
  /** A name may be written from right to left, and stands apart from what follows it. */
  readonly name: string;
  readonly card: string;
  readonly detail: string;
  readonly attention: boolean;
}

export interface CloseToBingo {
  readonly lines: readonly Line[];
  readonly rows: readonly CardRow[];
  /** Printed cards with bingo that may lie in a drawer. */
  readonly possibleBingo: string | null;
  /** What is read aloud; empty when nothing needs the host. */
  readonly announce: string;
  readonly attention: boolean;
  readonly paper: boolean;
  readonly paperHidden: boolean;
}

interface ListedCard {
  readonly cardNumber: number;
  readonly name: string;
  readonly late?: boolean;
}

type Kind = 'card' | 'paper card';

/**
 * An empty name falls back too, not only a missing one. Paper card 40, claimed late, reads "paper
 * card 40 (claimed late)".
 */
const whoHas = (kind: Kind, { cardNumber, name, late }: ListedCard) => ({
  name: name || 'A player',
  card: `${kind} ${cardNumber}${late ? ' (claimed late)' : ''}`,
});

/**
 * Open means that the host still has to act: call a phone bingo or check a paper one.
 */
const isOpen = (state: keyof typeof BINGO_STATE_TEXTS) => state === 'not-called' || state === 'not-checked';

/**
 * The kind in the key keeps a phone card and a paper card with the same number apart. The state is
 * in it as well, so a card whose bingo gets called becomes a new row to React.
 */
const bingoRow =
  (kind: Kind) =>
  (card: ListedCard & { readonly state: keyof typeof BINGO_STATE_TEXTS }): CardRow => ({
    key: `${kind}-${card.cardNumber}-${card.state}`,
    ...whoHas(kind, card),
    detail: BINGO_STATE_TEXTS[card.state],
    attention: isOpen(card.state),
  });

const oneToGoRow =
  (kind: Kind) =>
  (card: ListedCard & { readonly needs: readonly NeededSong[] }): CardRow => ({
    key: `${kind}-${card.cardNumber}-one`,
    ...whoHas(kind, card),
    detail: needsText(card.needs),
    attention: false,
  });

/**
 * Cards 7 and 12, the second confirmed, give "cards 7, 12 (confirmed), if anyone holds them". An
 * empty list gives null, which lets the panel leave the paragraph out.
 */
const possiblyBingo = (bingo: readonly { readonly cardNumber: number; readonly confirmed: boolean }[]) => {
  if (bingo.length === 0) return null;
  const numbers = bingo.map(({ cardNumber, confirmed }) => `${cardNumber}${confirmed ? ' (confirmed)' : ''}`);
  const isOne = bingo.length === 1;
  return `Possibly bingo on paper: card${isOne ? '' : 's'} ${numbers.join(', ')}, if anyone holds ${isOne ? 'it' : 'them'}`;
};

/** What the panel says of the cards that are close to bingo. */
export const closeToBingoSummary = (summary: BingoIndicatorSummary | null): CloseToBingo | null => {
  if (!summary) return null;
  const { phones, claimed, possible, anyBingo, paperHidden } = summary;
  const notCalled = phones.bingo.filter(({ state }) => isOpen(state)).length;
  const notChecked = claimed.bingo.filter(({ state }) => isOpen(state)).length;

  const lines: Line[] = [];
  // Skips a group with neither a bingo nor a card that is one to go, so no label stands without
  // numbers behind it.
  const count = (label: string, [bingos, open, openWord, oneToGo]: Parameters<typeof countLine>) => {
    if (bingos || oneToGo)
      lines.push({ text: `${label}: ${countLine(bingos, open, openWord, oneToGo)}`, attention: open > 0 });
  };
  // Pushed first so that it heads the list. The counts below may still add lines for cards that
  // are one to go.
  if (!anyBingo) {
    lines.push({
      text: `No card ${possible ? 'in the deck can have bingo yet' : 'can have bingo yet'}`,
      attention: false,
    });
  }
  count('Phones', [phones.bingo.length, notCalled, 'not called', phones.oneToGo.length]);
  count('Paper, claimed cards', [claimed.bingo.length, notChecked, 'not checked', claimed.oneToGo.length]);
  // With 0 open, the line has no brackets and never asks for attention. A null possible gives 0
  // and 0, which count leaves out.
  count('Paper, unclaimed (possibly)', [possible?.bingo.length ?? 0, 0, '', possible?.oneToGoCount ?? 0]);

  // Bingos precede cards that are one to go, and within both phones precede paper. In announce a
  // count of 0 is falsy and gets filtered out, so 1 and 0 read only "1 bingo not called", and 0
  // and 0 give an empty text.
  return {
    lines,
    rows: [
      ...phones.bingo.map(bingoRow('card')),
      ...claimed.bingo.map(bingoRow('paper card')),
      ...phones.oneToGo.map(oneToGoRow('card')),
      ...claimed.oneToGo.map(oneToGoRow('paper card')),
    ],
    possibleBingo: possiblyBingo(possible?.bingo ?? []),
    announce: [notCalled && `${notCalled} bingo not called`, notChecked && `${notChecked} paper bingo not checked`]
      .filter(Boolean)
      .join(', '),
    attention: notCalled + notChecked > 0,
    paper: possible !== null || claimed.bingo.length + claimed.oneToGo.length > 0,
    paperHidden,
  };
};
