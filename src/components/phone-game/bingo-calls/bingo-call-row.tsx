/*
 * Draws one waiting call as a list row with its verdict, cards and check button. The verdict comes
 * as a list of judged cards, as "reading" or as null, and decides the words, the badge and the
 * highlight. The row keeps no state, and a press only calls onCheck.
 */
import clsx from 'clsx';
import type { CardVerdict } from '../../../../lib/common/game/patterns.ts';
import type { BingoCallRecord } from '../../../../lib/common/phone-game/answers.ts';
import { callWords, winsNow } from '../../../../lib/common/phone-game/check-words.ts';
import { Button } from '../../../ui/index.ts';
import { CardChip, VerdictBadge } from './verdict-badge.tsx';

/**
 * Null gives no words at all, while an empty list of cards still goes to callWords.
 */
const summary = (verdict: readonly CardVerdict[] | null | 'reading') => {
  if (verdict === null) return '';
  if (verdict === 'reading') return 'Reading cards…';
  return callWords(verdict);
};

export const BingoCallRow = ({
  call,
  verdict,
  checking,
  disabled,
  onCheck,
}: {
  call: BingoCallRecord;
  verdict: readonly CardVerdict[] | null | 'reading';
  /**
   * Changes only the button's words. It is apart from disabled because a check of one call blocks
   * the buttons of the other rows too.
   */
  checking: boolean;
  disabled: boolean;
  onCheck: () => void;
}) => {
  // Null and "reading" become an empty list, so the row cannot count as a win and names the issued
  // cards instead, such as "Holds 12, 15", or a dash if there are none.
  const cards = Array.isArray(verdict) ? verdict : [];
  const wins = cards.some(winsNow);
  return (
    <li
      className={clsx(
        'flex flex-wrap items-center gap-3 rounded-card border p-3',
        wins ? 'border-good-ink bg-raised' : 'border-line',
      )}
    >
      {verdict === null ? (
        <span className="size-9 shrink-0" />
      ) : (
        <VerdictBadge verdict={verdict === 'reading' ? 'reading' : wins ? 'bingo' : 'no-bingo'} />
      )}
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap items-baseline gap-x-2">
          <bdi className="truncate font-semibold">{call.playerName}</bdi>
          <span className={clsx('shrink-0 text-small', wins ? 'font-semibold text-good-ink' : 'text-muted')}>
            {summary(verdict)}
          </span>
        </p>
        <p className="flex flex-wrap items-center gap-1.5 text-muted text-small">
          {cards.length > 0
            ? cards.map((card) => <CardChip key={card.cardNumber} {...card} />)
            : `Holds ${call.issuedCards.join(', ') || '—'}`}
          <span>· called {new Date(call.timeCalled).toLocaleTimeString()}</span>
        </p>
      </div>
      <Button
        size="compact"
        look={wins ? 'main' : 'secondary'}
        disabled={disabled}
        onClick={onCheck}
        className="@max-md:w-full"
      >
        {checking ? 'Checking…' : 'Check Bingo'}
      </Button>
    </li>
  );
};
