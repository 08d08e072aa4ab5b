/*
 * Shows the outcome of one check, with a chip for each card and the buttons that end it.
 * Everything is derived from the CheckResult, and no state is kept here. The host's way out is
 * onEnd, which gets true only from the button that a win adds.
 */
import clsx from 'clsx';
import type { CardVerdict } from '../../../../lib/common/game/patterns.ts';
import { checkWords } from '../../../../lib/common/phone-game/check-words.ts';
import { Button } from '../../../ui/index.ts';
import { CardChip, VerdictBadge } from './verdict-badge.tsx';

/**
 * The store keeps this object and also spreads it into the report to the remote, so a field added
 * here is sent there too.
 */
export interface CheckResult {
  readonly isWin: boolean;
  readonly playerName: string;
  readonly cardNumber: number;
  /**
   * Empty when the check broke off or the answer named no cards.
   */
  readonly cards: readonly CardVerdict[];
  /** There is no Game Window that would show the card. */
  readonly unseen?: boolean;
  /** The check itself failed. */
  readonly error?: string;
}

/** The verdict, card by card, until the host ends the check. */
export const BingoCheckResult = ({
  result: { isWin, playerName, cardNumber, cards: checked, unseen = false },
  onEnd,
}: {
  result: CheckResult;
  onEnd: (fullHouse: boolean) => void;
}) => {
  // Without a list, one entry is built from the result itself: card 7 without a win shows as a
  // single "No bingo" chip and "1 card checked".
  const cards = checked.length > 0 ? checked : [{ cardNumber, isWin }];
  const { title, text } = checkWords({ isWin, cardNumber, cards, unseen });
  // The on-screen mark is needed only to tell several winners apart. If cards 3 and 8 both win and
  // cardNumber is 8, only chip 8 gets it; a single winner gets none.
  const marksShown = isWin && !unseen && cards.filter((card) => card.isWin).length > 1;
  return (
    <section className="flex min-h-full flex-col items-center justify-center gap-4 py-4 text-center @max-md:gap-2 @max-md:py-2">
      <div className="flex items-center gap-5 text-left @max-md:gap-3">
        <VerdictBadge verdict={isWin ? 'bingo' : 'no-bingo'} large />
        <div className="min-w-0">
          <h2
            role="alert"
            className={clsx(
              'font-display text-title @max-md:text-heading',
              isWin ? 'text-good-ink' : 'text-danger-ink',
            )}
          >
            {title}
          </h2>
          <p className="wrap-anywhere line-clamp-2 font-semibold text-lead @max-md:line-clamp-1">
            <bdi>{playerName}</bdi>
          </p>
          <p className="text-muted text-small">
            {cards.length === 1 ? '1 card checked' : `${cards.length} cards checked`}
          </p>
        </div>
      </div>
      <ul aria-label="Card by card" className="flex flex-wrap justify-center gap-2 @max-md:gap-1">
        {cards.map((card) => (
          <li key={card.cardNumber}>
            <CardChip {...card} large onScreen={marksShown && card.cardNumber === cardNumber} />
          </li>
        ))}
      </ul>
      <p className="@max-md:text-small">{text}</p>
      <div className="flex gap-3 @max-md:w-full @max-md:flex-col @max-md:gap-2">
        <Button look={isWin ? 'secondary' : 'main'} autoFocus onClick={() => onEnd(false)}>
          End Check
        </Button>
        {isWin && (
          <Button look="main" onClick={() => onEnd(true)}>
            Continue to Full House
          </Button>
        )}
      </div>
    </section>
  );
};
