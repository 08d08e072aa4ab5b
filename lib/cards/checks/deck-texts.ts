/*
 * Builds the dialog texts about songs that read alike, cards that were already printed, and a
 * playlist that has moved on from its cards. The printed-card texts share one dated sentence and
 * one reason, so they cannot drift apart.
 */
import { counted } from '../../common/counted.ts';
import { formatDisplayDate } from '../../common/display-date.ts';
import type { DeckChanges } from '../deck-changes.ts';
import type { songsAlike } from '../songs-alike.ts';
import { type BoxText, paragraphs, songLines } from './export-texts.ts';

/**
 * Three songs that read "A - B" become the line "• 3 × A - B". The count stands first because
 * `songLines` shortens a long line at its end.
 */
export const alikeWarning = (alike: ReturnType<typeof songsAlike>): BoxText => ({
  message: 'Some songs read the same on the cards',
  detail: paragraphs(
    'A card may hold more than one. When one plays, only its own square counts, and players cannot tell which that is:',
    songLines(alike.map(({ text, count }) => `${count} × ${text}`)),
    'Leave one of each in the playlist, or change their wording in the Media Library.',
  ),
});

/**
 * It ends without a full stop: `printedWarning` shows it alone as the message, while the other
 * callers add the stop before `WORTHLESS`.
 */
const printedOn = (printedAt: string, cards = 'These cards') =>
  `${cards} were printed on ${formatDisplayDate(printedAt)}`;
const WORTHLESS =
  'New cards take over their numbers: a bingo on a printed one would be checked against the wrong songs.';

export const printedWarning = (printedAt: string): BoxText => ({ message: printedOn(printedAt), detail: WORTHLESS });

/** For the cards that an import brings in the place of printed ones. */
export const printedBeforeImport = (printedAt: string): string =>
  `${printedOn(printedAt, "The existing playlist's cards")}. ${WORTHLESS}`;

/** `printedAt` only where new cards are offered. */
export const staleDeckWarning = ({ gone, missing }: DeckChanges, printedAt: string | null): BoxText => ({
  message: 'The playlist has changed since these cards were generated',
  detail: paragraphs(
    gone.length > 0 && `On the cards, but no longer in the playlist, so they will never play:\n\n${songLines(gone)}`,
    missing > 0 && `In the playlist, but on none of the cards: ${counted(missing, 'song')}.`,
    printedAt !== null && `${printedOn(printedAt)}. ${WORTHLESS}`,
  ),
});
