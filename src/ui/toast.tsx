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
        'pointer-events-auto flex min-h-10 w-fit items-center gap-x-4 rounded-control border bg-raised pl-4 font-sans text-ink text-small shadow-float',
        failed ? 'border-danger-ink' : 'border-edge',
      )}
    >
      {failed && <CircleAlert aria-hidden className="-mr-1.5 size-5 shrink-0 text-danger-ink" />}
      <p className="wrap-anywhere min-w-0 select-text py-1.5">
        <strong className="mr-2.5 font-semibold text-body">{title}</strong>
        {description && <span className="whitespace-pre-line text-muted">{description}</span>}
      </p>
      <div className="flex shrink-0 gap-1">
        {actions.map(({ label, spoken, onClick }) => (
          <Button
            key={label}
            size="compact"
            className="h-8!"
            aria-label={spoken}
            onClick={() => {
              show.dismiss(id);
              onClick();
            }}
          >
            {label}
          </Button>
        ))}
        <IconButton icon={X} label="Close" compact onClick={() => show.dismiss(id)} />
      </div>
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

/**
 * The page's one toast area: the line below a `Screen` and below every dialog, where nothing is pressed. A message that is
 * longer than a line grows upwards.
 */
export const ToastArea = () => (
  <Sonner
    position="bottom-left"
    offset={{ bottom: 6, left: 0 }}
    gap={8}
    visibleToasts={4}
    containerAriaLabel="Messages"
    className="right-[calc(anchor(--screen_right,0px)+2rem)] left-[calc(anchor(--screen_left,0px)+2rem)]! w-auto!"
    toastOptions={{
      // The last one stands alone; under the pointer all that are still there come up.
      className:
        'max-w-full data-[front=false]:data-[expanded=false]:opacity-0! data-[front=false]:data-[expanded=false]:*:pointer-events-none!',
    }}
  />
);
