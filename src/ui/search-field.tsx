/*
 * Draws a search input whose text belongs to the caller: typing, Escape and the clear button all
 * report through `onChange`, and the field shows whatever `value` comes back.
 */
import clsx from 'clsx';
import { Search, X } from 'lucide-react';
import { type Ref, useImperativeHandle, useRef } from 'react';
import { IconButton } from './icon-button.tsx';
import { fillable } from './input.tsx';

/** Filters what is below it while the host types; Escape empties it. */
export const SearchField = ({
  value,
  onChange,
  label,
  placeholder = label,
  clearLabel = 'Clear search',
  ref,
  className,
}: {
  value: string;
  onChange: (value: string) => void;
  /** What is searched: "Search songs". */
  label: string;
  placeholder?: string;
  clearLabel?: string;
  ref?: Ref<HTMLInputElement | null>;
  className?: string;
}) => {
  const field = useRef<HTMLInputElement>(null);
  // The clear button needs a ref even when the caller passes none, so the field keeps its own and
  // shares the same input.
  useImperativeHandle<HTMLInputElement | null, HTMLInputElement | null>(ref, () => field.current);
  return (
    <div className={clsx('relative', className)}>
      <Search aria-hidden className="pointer-events-none absolute top-3 left-3 size-5 text-muted" />
      <input
        ref={field}
        type="search"
        aria-label={label}
        placeholder={placeholder}
        autoComplete="off"
        spellCheck={false}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={(event) => {
          // An empty field lets Escape through: in a dialog the first press empties the field, the
          // second can close the dialog.
          if (event.key !== 'Escape' || !value) return;
          // Nothing around the field (a dialog, say) closes by the same press.
          event.stopPropagation();
          event.preventDefault();
          onChange('');
        }}
        className={clsx(fillable, 'h-11 pr-11 pl-10')}
      />
      {value && (
        <IconButton
          icon={X}
          label={clearLabel}
          compact
          className="absolute top-1 right-1"
          onClick={() => {
            onChange('');
            // The button disappears with the text, and the focus would be lost with it.
            field.current?.focus();
          }}
        />
      )}
    </div>
  );
};
