/*
 * Lets the host pick a colour with the browser's own picker. The caller's value has no "#": it is
 * put on for the input and cut off again, in lower case, on change.
 */
import { useFieldLink } from './field.tsx';

const WHITE = 'ffffff';

/** A colour as six hex digits; without a value it is white. */
export const ColourInput = ({ value, onChange }: { value: string; onChange: (value: string) => void }) => {
  // "1e90ff" becomes "#1e90ff"; no value becomes "#ffffff".
  const shown = `#${value || WHITE}`;
  // The invisible input covers the drawn swatch and takes its presses. It must come first, since
  // the `peer-` styles reach only later siblings.
  return (
    <span className="relative flex items-center">
      <input
        {...useFieldLink()}
        type="color"
        value={shown}
        onChange={(event) => onChange(event.target.value.slice(1).toLowerCase())}
        className="peer absolute inset-0 size-full opacity-0"
      />
      <span className="flex h-11 w-full items-center gap-3 rounded-control border border-edge bg-well px-3 tabular-nums peer-hover:border-ink peer-focus-visible:outline-3 peer-focus-visible:outline-focus">
        <span className="size-6 shrink-0 rounded-small border border-edge" style={{ background: shown }} />
        {shown}
      </span>
    </span>
  );
};
