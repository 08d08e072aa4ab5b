import clsx from 'clsx';
import { CircleAlert, X } from 'lucide-react';
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { Toaster as Sonner, toast as show } from 'sonner';
import { Button } from './button.tsx';
import { isCut } from './cut-text.ts';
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

/** What it says takes two lines at most, unless the host wants to read on. */
const ToastBody = ({
  id,
  title,
  description,
  variant,
  action,
  whole,
  onReadOn,
}: ToastOptions & { id: string | number; whole: boolean; onReadOn: () => void }) => {
  const [cut, setCut] = useState(false);
  const text = useRef<HTMLParagraphElement>(null);
  useLayoutEffect(() => setCut(isCut(text.current as HTMLElement)));
  const failed = variant === 'destructive';
  const actions = action ? [action].flat() : [];
  return (
    <div
      role={failed ? 'alert' : undefined}
      className={clsx(
        'pointer-events-auto flex min-h-11 w-fit items-center gap-x-4 rounded-control border bg-raised pl-4 font-sans text-ink text-small shadow-float',
        failed ? 'border-danger-ink' : 'border-edge',
      )}
    >
      {failed && <CircleAlert aria-hidden className="-mr-1.5 size-5 shrink-0 text-danger-ink" />}
      <p
        ref={text}
        className={clsx(
          'wrap-anywhere min-w-0 select-text',
          whole ? 'my-2 max-h-[50vh] overflow-y-auto' : 'line-clamp-2',
        )}
      >
        <strong className="mr-1.5 font-semibold text-body leading-5">{title}</strong>{' '}
        {description && <span className="whitespace-pre-line text-muted">{description}</span>}
      </p>
      <div className="flex shrink-0 gap-1">
        {cut && !whole && (
          <Button size="compact" look="quiet" className="h-8!" onClick={onReadOn}>
            Show All
          </Button>
        )}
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

const put = ({ id, ...options }: ToastOptions, whole: boolean): string | number =>
  show.custom(
    (given) => (
      <ToastBody
        {...options}
        id={given}
        whole={whole}
        onReadOn={() => put({ ...options, id: given, stays: true }, true)}
      />
    ),
    {
      id: id ?? options.title,
      duration: options.stays ? Number.POSITIVE_INFINITY : 1000 * (options.seconds ?? 5),
    },
  );

/** Tells the host what happened, over whatever screen is there. Answers the toast's id. */
export const toast = (options: ToastOptions): string | number => put(options, false);

export const dismissToast = (id: string | number) => show.dismiss(id);

export const isToastShown = (id: string | number): boolean => show.getToasts().some((shown) => shown.id === id);

/** In the middle of its line. */
const place = { bottom: 4, left: 0 };

/**
 * The page's one toast area: the line below a `Screen` and below every dialog, where nothing is pressed. One message stands
 * there at a time, the last one, and leaves that line only when the host wants to read all of it.
 */
export const ToastArea = () => (
  <Sonner
    position="bottom-left"
    offset={place}
    mobileOffset={place}
    gap={0}
    containerAriaLabel="Messages"
    className="right-[calc(anchor(--screen_right,0px)+2rem)] left-[calc(anchor(--screen_left,0px)+2rem)]! w-auto!"
    toastOptions={{
      className:
        'max-w-full h-auto! rounded-control focus-visible:outline-3! focus-visible:outline-focus! data-[front=false]:opacity-0! data-[front=false]:pointer-events-none data-[front=false]:*:pointer-events-none!',
    }}
  />
);
