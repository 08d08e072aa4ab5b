import clsx from 'clsx';
import { createContext, type FormEvent, type ReactNode, use, useId, useState } from 'react';

interface FieldLink {
  readonly id: string;
  readonly 'aria-describedby': string | undefined;
  readonly 'aria-invalid': true | undefined;
}

const FieldContext = createContext<FieldLink | null>(null);

/** What ties a control to the label, hint and error of the `Field` around it; nothing outside of one. */
export const useFieldLink = (): Partial<FieldLink> => use(FieldContext) ?? {};

/** What an empty field that must be filled in says of itself. */
export const REQUIRED = 'Required';

type Control = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

/** What the browser would say in a bubble of its own. */
const faultOf = ({ value, validity, title, validationMessage }: Control): string => {
  if (validity.valueMissing || !value.trim()) return REQUIRED;
  if (validity.typeMismatch) return 'Not an email address';
  return title || validationMessage;
};

/**
 * A labelled control. What is wrong with it stands in the hint's place or beside the label, so that the form keeps its
 * height. That a `required` control is empty, or its text not of its kind, the field finds out itself when the form is sent.
 */
export const Field = ({
  label,
  labelHidden,
  hint,
  error,
  className,
  children,
}: {
  label: string;
  /** Only spoken, where the form's title says it all; what is wrong then has a place below. */
  labelHidden?: boolean;
  hint?: ReactNode;
  error?: string | null | undefined;
  className?: string;
  children: ReactNode;
}) => {
  const id = useId();
  const [fault, setFault] = useState<string | null>(null);
  const wrong = error || fault;
  const below = hint || labelHidden;
  const link: FieldLink = {
    id,
    'aria-describedby': wrong || hint ? `${id}-note` : undefined,
    'aria-invalid': wrong ? true : undefined,
  };
  const note = (wrong || below) && (
    <p
      id={`${id}-note`}
      role={wrong ? 'alert' : undefined}
      className={clsx('min-h-5 text-small', wrong ? 'font-semibold text-danger-ink' : 'text-muted')}
    >
      {wrong || hint}
    </p>
  );

  const refuse = (event: FormEvent) => {
    event.preventDefault();
    const control = event.target as Control;
    setFault(faultOf(control));
    if (control === control.form?.querySelector(':is(input, select, textarea):invalid')) control.focus();
  };

  return (
    <div
      className={clsx('flex min-w-0 flex-col gap-1.5', className)}
      onInvalidCapture={refuse}
      onInput={({ target }) => (target as Control).validity?.valid && setFault(null)}
    >
      <div className={clsx('flex flex-wrap justify-between gap-x-3', labelHidden && 'sr-only')}>
        <label htmlFor={id} className="font-semibold text-small">
          {label}
        </label>
        {!below && note}
      </div>
      <FieldContext value={link}>{children}</FieldContext>
      {below && note}
    </div>
  );
};
