/*
 * Shows the host a live list of the cards that have bingo or nearly do while a game runs. A hook
 * keeps the latest summary: it asks for one when the game starts and replaces it with each one
 * pushed after that. The summary is turned into finished texts elsewhere, and the panel only lays
 * these out. Without a summary nothing is rendered, so the panel is absent outside a game and
 * until the first answer or push arrives.
 */
import clsx from 'clsx';
import { memo, useEffect, useState } from 'react';
import type { BingoIndicatorSummary } from '../../../../lib/common/game/close-to-bingo.ts';
import { type CloseToBingo, closeToBingoSummary } from './close-to-bingo-summary.ts';

/** What the core last worked out, while a game runs. */
const useSummary = (gameStarted: boolean) => {
  const [summary, setSummary] = useState<BingoIndicatorSummary | null>(null);
  useEffect(() => {
    if (!gameStarted) return;
    // Set by the first push and again by the cleanup. Either way a late answer is dropped, so it
    // can neither replace newer data nor fill the state after the game has stopped.
    let isPushed = false;
    // Listening starts before the question is asked, so a change that falls between the two is not
    // missed.
    const stopListening = coreAPI.game.onBingoIndicatorChanged((pushed) => {
      isPushed = true;
      setSummary(pushed);
    });
    coreAPI.game.getBingoIndicator().then(
      // What is pushed meanwhile is newer than what was asked.
      (answer) => isPushed || setSummary(answer),
      () => {},
    );
    return () => {
      isPushed = true;
      stopListening();
      // Empties the panel when the game stops, so the next game does not open with the cards of
      // the last one.
      setSummary(null);
    };
  }, [gameStarted]);
  return summary;
};

/**
 * Is handed the whole summary but reads only the two paper flags, each of which adds its own
 * sentence.
 */
const Footer = ({ paper, paperHidden }: CloseToBingo) => (
  <p className="text-muted text-small">
    Only you can see this.
    {paper &&
      ' A paper name is what the player typed on the claim page. Paper cards nobody claimed are only "possibly": the app cannot know which were handed out.'}
    {paperHidden && ' Paper cards are hidden (General settings).'}
  </p>
);

/** The arrow keys scroll it. */
const list = { tabIndex: 0, 'aria-label': 'Cards close to bingo' };

/** Tells the host alone which cards have bingo, or lack one square. It has its place; what is long scrolls in it. */
export const CloseToBingoPanel = memo(({ gameStarted }: { gameStarted: boolean }) => {
  const shown = closeToBingoSummary(useSummary(gameStarted));
  if (!shown) return null;
  const { lines, rows, possibleBingo, announce, attention } = shown;
  // Without cards the inner section holds only the footer. Spreading false then adds no props, so
  // it is neither a tab stop nor labelled.
  const hasCards = rows.length > 0 || possibleBingo !== null;
  return (
    <section
      aria-label="Close to bingo"
      className={clsx(
        'flex max-h-full min-h-0 flex-col gap-1 rounded-card border bg-surface px-3 py-2',
        attention ? 'border-warning-ink' : 'border-line',
      )}
    >
      <h2 className={clsx('font-display text-lead font-bold', attention && 'text-warning-ink')}>Close to bingo</h2>
      {lines.map(({ text, attention }) => (
        <p key={text} className={clsx('text-small', attention && 'font-semibold text-warning-ink')}>
          {text}
        </p>
      ))}
      <p aria-live="polite" className="sr-only">
        {announce}
      </p>
      <section {...(hasCards && list)} className="min-h-0 overflow-y-auto">
        <ul>
          {rows.map(({ key, name, card, detail, attention }) => (
            <li key={key} className="py-1 text-small">
              <span className="font-semibold">
                <bdi>{name}</bdi>, {card}
              </span>
              <span className={clsx('line-clamp-2', attention ? 'text-warning-ink' : 'text-muted')}>{detail}</span>
            </li>
          ))}
        </ul>
        {possibleBingo && <p className="py-1 text-small">{possibleBingo}</p>}
        <Footer {...shown} />
      </section>
    </section>
  );
});
