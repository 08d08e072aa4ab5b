import clsx from 'clsx';
import { CircleAlert, X } from 'lucide-react';
import type { ReactNode } from 'react';
import { Toaster as Sonner, toast as show } from 'sonner';
import { Button } from './button.tsx';
import { IconButton } from './icon-button.tsx';

export interface ToastAction {
  readonly label: string;
  /** Spoken in place of the label, where that alone says too little. */
  readonly spoken?: string;
  readonly onClick: () => void;
}

export interface ToastOptions {
  readonly title: string;
  readonly description?: ReactNode;
  readonly variant?: 'default' | 'destructive';
  /** Pressing one closes the toast, then does its work. */
  readonly action?: ToastAction | readonly ToastAction[];
  /** How long it stays: 5 without. */
  readonly seconds?: number;
  /** Stays until the host closes it. */
  readonly stays?: boolean;
  /** Takes the place of the toast with this id. Without one, a toast takes the place of the last of its title. */
  readonly id?: string | number;
}

const ToastBody = ({ id, title, description, variant, action }: ToastOptions & { id: string | number }) => {
  const failed = variant === 'destructive';
  const actions = action ? [action].flat() : [];
  return (
    <div
      role={failed ? 'alert' : undefined}
      className={clsx(
        'pointer-events-auto flex w-[25rem] font-sans max-w-[calc(100vw-2rem)] items-start gap-3 rounded-card border bg-raised py-3.5 pr-2.5 pl-4 text-ink shadow-float',
        failed ? 'border-danger-ink' : 'border-edge',
      )}
    >
      {failed && <CircleAlert aria-hidden className="mt-0.5 size-5 shrink-0 text-danger-ink" />}
      <div className="wrap-anywhere min-w-0 flex-1 select-text">
        <p className="font-semibold">{title}</p>
        {description && <div className="mt-0.5 whitespace-pre-line text-muted text-small">{description}</div>}
        {actions.length > 0 && (
          <div className="mt-3 flex gap-2">
            {actions.map(({ label, spoken, onClick }) => (
              <Button
                key={label}
                size="compact"
                aria-label={spoken}
                onClick={() => {
                  show.dismiss(id);
                  onClick();
                }}
              >
                {label}
              </Button>
            ))}
          </div>
        )}
      </div>
      <IconButton icon={X} label="Close" compact className="-mt-1.5" onClick={() => show.dismiss(id)} />
    </div>
  );
};

/** Tells the host what happened, over whatever screen is there. Answers the toast's id. */
export const toast = ({ id, ...options }: ToastOptions): string | number =>
  show.custom((given) => <ToastBody {...options} id={given} />, {
    id: id ?? options.title,
    duration: options.stays ? Number.POSITIVE_INFINITY : 1000 * (options.seconds ?? 5),
  });

export const isToastShown = (id: string | number): boolean => show.getToasts().some((shown) => shown.id === id);

/** The page's one toast area, on the side where no dialog has its main button. */
export const ToastArea = () => (
  <Sonner
    position="bottom-left"
    offset={24}
    gap={10}
    visibleToasts={4}
    containerAriaLabel="Messages"
    // Behind a shorter one, the last lines of a toast would stand out below.
    toastOptions={{ className: 'data-[front=false]:data-[expanded=false]:overflow-hidden' }}
  />
);
