import { type ReactNode, useId } from 'react';

export interface Choice<Value extends string = string> {
  readonly value: Value;
  readonly label: string;
  /** Stands before the label. */
  readonly picture?: ReactNode;
}

/** A long list begins at the choice made. */
const showChosen = (group: HTMLElement | null) => group?.querySelector(':checked')?.scrollIntoView({ block: 'center' });

/** A few choices that are all worth seeing at once; for more than five take a `Select`. */
export const RadioGroup = <Value extends string>({
  label,
  value,
  choices,
  onChange,
}: {
  label: string;
  value: Value | null;
  choices: readonly Choice<Value>[];
  onChange: (value: Value) => void;
}) => {
  const name = useId();
  const chosen = choices.some((choice) => choice.value === value);
  return (
    <fieldset ref={showChosen}>
      <legend className="mb-2 font-semibold text-small">{label}</legend>
      <div className="flex flex-col gap-2">
        {choices.map((choice) => (
          <label
            key={choice.value}
            className="flex items-start gap-3 rounded-control border border-line px-3 py-2.5 hover:border-edge has-checked:border-accent-edge has-checked:bg-raised"
          >
            <input
              type="radio"
              name={name}
              checked={choice.value === value}
              // A dialog gives its focus to the first control: the arrow keys are to start at the choice made.
              tabIndex={chosen && choice.value !== value ? -1 : undefined}
              onChange={() => onChange(choice.value)}
              className="size-6 shrink-0 appearance-none rounded-full border-2 border-edge bg-well checked:border-7 checked:border-accent checked:bg-on-accent"
            />
            {choice.picture}
            <span className="min-w-0">{choice.label}</span>
          </label>
        ))}
      </div>
    </fieldset>
  );
};
