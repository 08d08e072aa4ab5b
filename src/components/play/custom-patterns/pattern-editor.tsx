/*
 * A form dialog in which the host names a pattern and clicks its squares on or off. It keeps no
 * draft of its own: each change makes a new draft and hands it to the owner through onChange, and
 * the owner passes it back as a prop. Closing hands back null. Checking and saving belong to the
 * owner too, whose complaint returns in the draft and is shown below the grid.
 */
import clsx from 'clsx';
import { useRef } from 'react';
import { gridLabel } from '../../../../lib/common/cards/grid.ts';
import type { PatternMask } from '../../../../lib/common/game/patterns.ts';
import { Field, FormDialog, Input, useLastValue } from '../../../ui/index.ts';
import { centreIndex } from '../winning-patterns.ts';

/** A pattern with the host's unsaved changes. */
export interface PatternDraft {
  /** None yet for a new one. */
  readonly id?: string;
  readonly name: string;
  readonly mask: PatternMask;
  readonly freeSquare: boolean;
  /** Why it was not saved. */
  readonly error?: string;
}

/**
 * Builds a new mask and leaves the old one untouched. Only the row concerned is copied; the others
 * are shared. Row 0, column 4 flips the fifth square of the first row.
 */
const withSquareTurned = (mask: PatternMask, row: number, column: number): PatternMask =>
  mask.map((squares, r) => (r === row ? squares.map((on, c) => (c === column ? !on : on)) : squares));

const square = 'flex size-12 items-center justify-center rounded-control border';

/** Takes the shape, square by square. */
const MaskGrid = ({
  mask,
  freeSquare,
  onChange,
}: Pick<PatternDraft, 'mask' | 'freeSquare'> & { onChange: (mask: PatternMask) => void }) => {
  const centre = centreIndex(mask.length);
  return (
    <fieldset>
      <legend className="mb-3 text-muted">Click cells to mark which squares must be filled to win.</legend>
      <div className="mx-auto grid w-fit gap-1.5" style={{ gridTemplateColumns: `repeat(${mask.length}, auto)` }}>
        {mask.flatMap((squares, row) =>
          squares.map((on, column) => {
            // Counted from 1 for people, while row and column count from 0. It is unique within
            // the grid, so it serves as the key as well.
            const place = `Row ${row + 1}, column ${column + 1}`;
            // With a free square the centre is a picture, not a button, so the host cannot turn it
            // off. In a 5×5 grid that is row 2, column 2, counted from 0.
            return freeSquare && row === centre && column === centre ? (
              <span
                key={place}
                role="img"
                aria-label="Free square"
                className={clsx(square, 'border-transparent bg-raised text-accent-ink text-heading')}
              >
                ★
              </span>
            ) : (
              <button
                key={place}
                type="button"
                aria-label={place}
                aria-pressed={on}
                onClick={() => onChange(withSquareTurned(mask, row, column))}
                className={clsx(square, on ? 'border-accent-edge bg-accent' : 'border-edge bg-well hover:bg-raised')}
              />
            );
          }),
        )}
      </div>
    </fieldset>
  );
};

export const PatternEditor = ({
  draft: current,
  onChange,
  onSave,
}: {
  /** The editor is open while there is one. */
  draft: PatternDraft | null;
  onChange: (draft: PatternDraft | null) => void;
  onSave: () => void;
}) => {
  // What is drawn may outlast current: open follows current, while the content comes from the
  // draft kept here, so a dialog that is closing still has something to show.
  const draft = useLastValue(current);
  const nameField = useRef<HTMLInputElement>(null);
  // Applies until there has been a first draft. The hooks stand above it, so they run on every
  // render.
  if (!draft) return null;
  const { id, name, mask, freeSquare, error } = draft;
  // The error is cleared before the changes are spread in, so an old complaint disappears with the
  // next letter or click.
  const change = (changes: Partial<PatternDraft>) => onChange({ ...draft, error: undefined, ...changes });
  const close = () => onChange(null);
  return (
    <FormDialog
      open={current !== null}
      onClose={close}
      firm
      size="small"
      onSubmit={onSave}
      focusFirst={nameField}
      title={`${id ? 'Edit pattern' : 'New pattern'} (${gridLabel(mask.length, false)}${freeSquare ? ' ★' : ''})`}
      submit="Save Pattern"
    >
      <div className="flex flex-col gap-4">
        <Field label="Name">
          <Input
            ref={nameField}
            value={name}
            placeholder="e.g. Letter T, Postage Stamp…"
            onChange={(name) => change({ name })}
          />
        </Field>
        <MaskGrid mask={mask} freeSquare={freeSquare} onChange={(mask) => change({ mask })} />
        <p role="alert" className="min-h-6 font-semibold text-danger-ink">
          {error}
        </p>
      </div>
    </FormDialog>
  );
};
