import clsx from 'clsx';
import { createContext, type ReactNode, use, useId } from 'react';

interface FieldLink {
  readonly id: string;
  readonly 'aria-describedby': string | undefined;
  readonly 'aria-invalid': true | undefined;
}

const FieldContext = createContext<FieldLink | null>(null);

/** What ties a control to the label, hint and error of the `Field` around it; nothing outside of one. */
export const useFieldLink = (): Partial<FieldLink> => use(FieldContext) ?? {};

/** A labelled control. The error takes the hint's place, so the form keeps its height. */
export const Field = ({
  label,
  hint,
  error,
  className,
  children,
}: {
  label: string;
  hint?: ReactNode;
  error?: string | null | undefined;
  className?: string;
  children: ReactNode;
}) => {
  const id = useId();
  const note = error || hint;
  const link: FieldLink = {
    id,
    'aria-describedby': note ? `${id}-note` : undefined,
    'aria-invalid': error ? true : undefined,
  };
  return (
    <div className={clsx('flex min-w-0 flex-col gap-1.5', className)}>
      <label htmlFor={id} className="font-semibold text-small">
        {label}
      </label>
      <FieldContext value={link}>{children}</FieldContext>
      {note && (
        <p
          id={`${id}-note`}
          role={error ? 'alert' : undefined}
          className={clsx('text-small', error ? 'text-danger-ink' : 'text-muted')}
        >
          {note}
        </p>
      )}
    </div>
  );
};
