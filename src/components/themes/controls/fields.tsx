/** The controls of both theme editors. A half-typed value stays in its box and changes nothing until it is one. */
import { type ReactNode, useState } from 'react';
import type { Range } from '../../../../lib/vendor/card-theme/index.ts';
import { Field, Input, Slider } from '../../../ui/index.ts';

/** For a choice of many words: it takes a second line rather than losing its end. */
export const WHOLE_CHOICE = 'h-auto! gap-4 min-h-11 whitespace-normal! py-2 leading-snug';

interface Control<Value> {
  readonly label: string;
  readonly value: Value;
  readonly onChange: (value: Value) => void;
  readonly disabled?: boolean | undefined;
}

const colourIn = (text: string): string | null => {
  const colour = `#${text.trim().replace(/^#/, '')}`.toLowerCase();
  return /^#[0-9a-f]{6}$/.test(colour) ? colour : null;
};

/** A colour picker with the colour's digits beside it. */
export const ColorField = ({ label, value, onChange, disabled }: Control<string>) => {
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <Field label={label}>
      <div className="flex gap-2">
        <span className="relative size-11 shrink-0 rounded-control border border-edge has-focus-visible:outline-3 has-focus-visible:outline-focus">
          <input
            type="color"
            aria-label={label}
            value={value}
            disabled={disabled}
            onChange={(event) => {
              setTyped(null);
              onChange(event.target.value);
            }}
            className="absolute inset-0 size-full cursor-pointer opacity-0"
          />
          <span className="block size-full rounded-control" style={{ background: value }} />
        </span>
        <Input
          aria-label={`${label}, as a hex colour`}
          value={typed ?? value}
          maxLength={7}
          spellCheck={false}
          disabled={disabled}
          onChange={(text) => {
            setTyped(text);
            const colour = colourIn(text);
            if (colour) onChange(colour);
          }}
          onBlur={() => setTyped(null)}
        />
      </div>
    </Field>
  );
};

/** A number within its bounds; any other is as good as not typed. */
export const NumberField = ({
  label,
  value,
  onChange,
  range: [min, max],
  step = 1,
  disabled,
}: Control<number> & { range: Range; step?: number }) => {
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <Field label={label}>
      <Input
        type="number"
        min={min}
        max={max}
        step={step}
        value={typed ?? String(value)}
        disabled={disabled}
        onChange={(text) => {
          setTyped(text);
          const number = Number(text);
          if (text.trim() && number >= min && number <= max) onChange(number);
        }}
        onBlur={() => setTyped(null)}
      />
    </Field>
  );
};

/** A share from 0 to 1, shown in percent. */
export const FractionSlider = ({ label, value, onChange, disabled, step = 1 }: Control<number> & { step?: number }) => {
  const percent = Math.round(value * 100);
  return (
    <Field label={`${label} — ${percent}%`}>
      <Slider value={percent} step={step} disabled={disabled} onChange={(position) => onChange(position / 100)} />
    </Field>
  );
};

/** Settings that belong together, with a line on what they are for. */
export const EditorSection = ({ title, hint, children }: { title: string; hint?: string; children: ReactNode }) => (
  <section className="flex flex-col gap-4 border-line border-t pt-5 first:border-0 first:pt-0">
    <header>
      <h2 className="font-display text-heading">{title}</h2>
      {hint && <p className="mt-0.5 text-pretty text-muted text-small">{hint}</p>}
    </header>
    {children}
  </section>
);
