/*
 * Draws verdicts as signs: a round badge for a call as a whole and a chip for a single card. Both
 * depend on their props alone. The rows of waiting calls use the small form and the check result
 * the large one.
 */
import clsx from 'clsx';
import { Check, LoaderCircle, Sparkle, Trophy, X } from 'lucide-react';
import type { CardVerdict } from '../../../../lib/common/game/patterns.ts';

export type Verdict = 'bingo' | 'no-bingo' | 'reading';

/**
 * Each Verdict needs an entry here, because the badge takes its parts from it without a fallback.
 * The label is what a screen reader says in place of the icon.
 */
const looks = {
  bingo: { label: 'Bingo', Sign: Trophy, look: 'border-good-ink bg-good-ink text-ground' },
  'no-bingo': { label: 'No bingo', Sign: X, look: 'border-danger-ink text-danger-ink' },
  reading: { label: 'Reading cards', Sign: LoaderCircle, look: 'border-edge border-dashed text-muted' },
};

/**
 * Only a bingo gets the pulsing ring, which stops after three rounds on a large badge and two on a
 * small one; the sparkle needs both a bingo and the large size.
 */
export const VerdictBadge = ({ verdict, large }: { verdict: Verdict; large?: boolean }) => {
  const { label, Sign, look } = looks[verdict];
  return (
    <span
      role="img"
      aria-label={label}
      className={clsx(
        'relative inline-flex shrink-0 items-center justify-center rounded-full border-2',
        large ? 'size-20 @max-md:size-12' : 'size-9',
        look,
      )}
    >
      {verdict === 'bingo' && (
        <span
          className={clsx(
            'absolute inset-0 animate-pulse-ring rounded-full border-2 border-good-ink',
            large ? '[animation-iteration-count:3]' : '[animation-iteration-count:2]',
          )}
        />
      )}
      <Sign className={clsx(large ? 'size-10 @max-md:size-6' : 'size-5', verdict === 'reading' && 'animate-turn')} />
      {verdict === 'bingo' && large && (
        <Sparkle className="absolute -top-1 -right-1 size-6 text-accent-ink @max-md:size-4" />
      )}
    </span>
  );
};

/** One of the player's cards with its verdict; large ones say it in words too. */
export const CardChip = ({
  cardNumber,
  isWin,
  large,
  onScreen,
}: CardVerdict & { large?: boolean; onScreen?: boolean }) => {
  // The icon is hidden from screen readers, so the words must carry the verdict: a small winning
  // chip for card 7 reads "#7, bingo". onScreen changes only a large chip that wins.
  const Sign = isWin ? Check : X;
  return (
    <span
      className={clsx(
        'inline-flex items-center gap-1.5 rounded-control border tabular-nums',
        large ? 'px-4 py-2.5 @max-md:px-2 @max-md:py-1 @max-md:text-small' : 'h-6 px-2 text-small',
        isWin ? 'border-good-ink text-good-ink' : 'border-line text-muted',
      )}
    >
      <Sign aria-hidden className={large ? 'size-6 @max-md:size-4' : 'size-4'} />
      {large ? (
        <span className="text-left">
          <span className="block font-semibold text-ink">Card #{cardNumber}</span>
          <span className="block text-small @max-md:sr-only">
            {isWin ? `Bingo${onScreen ? ' · on screen' : ''}` : 'No bingo'}
          </span>
        </span>
      ) : (
        <span>
          #{cardNumber}
          <span className="sr-only">{isWin ? ', bingo' : ', no bingo'}</span>
        </span>
      )}
    </span>
  );
};
