import clsx from 'clsx';

/** The keys that do the same as the control beside them. */
export const KeyHint = ({ keys, className }: { keys: readonly string[]; className?: string }) => (
  <span className={clsx('inline-flex gap-1', className)}>
    {keys.map((key) => (
      <kbd
        key={key}
        className="inline-flex h-6 min-w-6 items-center justify-center rounded-small border border-edge border-b-2 px-1.5 font-sans font-semibold text-muted text-small"
      >
        {key}
      </kbd>
    ))}
  </span>
);
