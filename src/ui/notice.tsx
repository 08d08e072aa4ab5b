import clsx from 'clsx';
import { type LucideIcon, TriangleAlert } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button } from './button.tsx';

/** What stands where a list would: why there is nothing, and the one thing to do about it. */
export const EmptyState = ({
  icon: Icon,
  title,
  text,
  action,
  className,
}: {
  icon?: LucideIcon;
  title: string;
  text?: ReactNode;
  action?: ReactNode;
  className?: string;
}) => (
  <div className={clsx('flex flex-col items-center justify-center gap-4 px-6 py-12 text-center', className)}>
    {Icon && <Icon aria-hidden strokeWidth={1.5} className="size-12 text-muted" />}
    <div className="max-w-md">
      <p className="text-balance font-semibold text-lead">{title}</p>
      {text && <p className="mt-1 select-text text-pretty text-muted">{text}</p>}
    </div>
    {action}
  </div>
);

/** Something could not be read or done; `message` is what the core said. */
export const FailedState = ({
  title,
  message,
  onRetry,
  retryLabel = 'Try Again',
  className,
}: {
  title: string;
  message?: string | null | undefined;
  onRetry?: () => void;
  retryLabel?: string;
  className?: string;
}) => (
  <div role="alert">
    <EmptyState
      icon={TriangleAlert}
      title={title}
      text={message}
      action={onRetry && <Button onClick={onRetry}>{retryLabel}</Button>}
      className={className}
    />
  </div>
);
