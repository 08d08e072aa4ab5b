/*
 * Shows a grid of radio inputs, each stretched invisibly over its picture, so that the browser
 * supplies clicking, arrow keys and the single choice. The parent owns the value: a change is only
 * reported, and the mark moves when the new value comes back.
 */
import { type ReactNode, useId } from 'react';

/** One of many pictures or colours, all in sight; the arrow keys go from one to the next. */
export const ArtChoice = ({
  label,
  value,
  choices,
  onChange,
}: {
  label: string;
  value: string;
  /**
   * The value doubles as the React key, so it must be unique within the list; name serves as
   * tooltip and accessible label.
   */
  choices: readonly { readonly value: string; readonly name: string; readonly picture: ReactNode }[];
  onChange: (value: string) => void;
}) => {
  // Radio inputs with one name form one group, so each instance needs its own; otherwise the icon
  // and colour choices of a form would unset each other.
  const group = useId();
  return (
    <fieldset>
      <legend className="mb-1.5 font-semibold text-small">{label}</legend>
      <div className="grid grid-cols-10 gap-1">
        {choices.map(({ value: choice, name, picture }) => (
          <label
            key={choice}
            title={name}
            className="relative flex aspect-square items-center justify-center rounded-control border border-transparent hover:bg-raised has-checked:border-accent-edge has-checked:bg-raised has-focus-visible:outline-2 has-focus-visible:outline-focus"
          >
            <input
              type="radio"
              name={group}
              aria-label={name}
              checked={choice === value}
              onChange={() => onChange(choice)}
              className="absolute inset-0 size-full appearance-none outline-none"
            />
            {picture}
          </label>
        ))}
      </div>
    </fieldset>
  );
};
