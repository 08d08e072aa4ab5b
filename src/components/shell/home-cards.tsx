/*
 * Draws the two kinds of card on Home: a figure with its label, and a large button that leads on.
 * Neither holds state or reads anything; the numbers, texts and press handler come from the
 * caller. StatCard renders a dt and a dd, so it belongs inside a dl.
 */
import clsx from 'clsx';
import { ArrowRight, type LucideIcon } from 'lucide-react';

/** One count of what the host has built. */
export const StatCard = ({
  icon: Icon,
  label,
  value,
  line,
}: {
  icon: LucideIcon;
  label: string;
  /**
   * Shown with Australian grouping, so 1234 reads as 1,234.
   */
  value: number;
  line: string;
}) => (
  <div className="min-w-0 bg-surface px-5 py-4">
    <dt className="flex items-center gap-2 text-muted">
      <Icon aria-hidden className="size-5 shrink-0" />
      <span className="truncate">{label}</span>
    </dt>
    <dd className="mt-2">
      <span className="font-display text-figure tabular-nums">{value.toLocaleString('en-AU')}</span>
      <span className="block text-muted text-small">{line}</span>
    </dd>
  </div>
);

/** A way on from Home: the whole card is pressed. */
export const ActionCard = ({
  icon: Icon,
  title,
  description,
  main,
  onClick,
}: {
  icon: LucideIcon;
  title: string;
  description: string;
  /**
   * Gives the card the accent colours. Its description then isn't muted, as it has to be read on
   * the accent. Left out, the card looks plain.
   */
  main?: boolean;
  onClick: () => void;
}) => (
  <button
    type="button"
    onClick={onClick}
    className={clsx(
      'group flex min-w-0 items-center gap-4 rounded-card border p-5 text-left transition-colors duration-100',
      main
        ? 'border-accent-edge bg-accent text-on-accent hover:bg-accent-strong'
        : 'border-line bg-surface hover:border-edge hover:bg-raised',
    )}
  >
    <Icon aria-hidden className="size-8 shrink-0" strokeWidth={1.75} />
    <span className="min-w-0 flex-1">
      <span className="block font-display text-heading">{title}</span>
      <span className={clsx('block', !main && 'text-muted')}>{description}</span>
    </span>
    <ArrowRight aria-hidden className="size-6 shrink-0 transition-transform duration-100 group-hover:translate-x-1" />
  </button>
);
