/*
 * Shows the bonus nights of one competition, with a form to add one and a button on each to delete
 * it. The nights come in as a prop and are not copied into state. Each change goes to coreAPI and
 * then calls onChanged, so that the owner reads the competition again and hands down the new list.
 */
import { Trash2 } from 'lucide-react';
import { useState } from 'react';
import type { BonusEvent, BonusNight } from '../../../lib/common/competitions/competition.ts';
import {
  Button,
  Field,
  IconButton,
  Input,
  NumberInput,
  type Option,
  refused,
  Select,
  useOneAtATime,
} from '../../ui/index.ts';

/**
 * Serves both the select in the form and, through labelOf, the text of each night in the list.
 */
const EVENTS: readonly Option<BonusEvent>[] = [
  { value: 'all', label: 'Everything' },
  { value: 'card_played', label: 'Cards only' },
  { value: 'wins', label: 'Wins only' },
];

/**
 * Lower case because it ends a line: 'wins' at 2 reads "2× wins only". A value that is not among
 * the options reads as "everything".
 */
const labelOf = (event: BonusEvent) =>
  (EVENTS.find(({ value }) => value === event)?.label ?? 'Everything').toLowerCase();

export const BonusNights = ({
  competitionId,
  nights,
  onChanged,
}: {
  competitionId: string;
  nights: readonly BonusNight[];
  /**
   * In the standings dialog this is the load that fetches record and standings together, so the
   * table is rescored along with the list.
   */
  onChanged: () => void;
}) => {
  // Empty means no date chosen; the Add button is disabled then.
  const [onDate, setOnDate] = useState('');
  // Null when the field holds no number. Starts at 2, double points.
  const [multiplier, setMultiplier] = useState<number | null>(2);
  const [appliesTo, setAppliesTo] = useState<BonusEvent>('all');

  const add = useOneAtATime(async () => {
    // A multiplier of null goes out as 0, which is below the field's minimum of 1, so it is
    // coreAPI that decides on it.
    const night = { competitionId, onDate, multiplier: multiplier ?? 0, appliesTo };
    if (await refused('Could not add that night', coreAPI.competitions.addMultiplier(night))) return;
    // Clears the date alone. Multiplier and choice of events stay for the next night, and the
    // empty date disables the button, so the same night is not sent twice by accident.
    setOnDate('');
    onChanged();
  });

  const remove = async ({ id }: BonusNight) => {
    // A failure is written to the console, and the catch lets the next line run all the same, so
    // the list shows what is really stored.
    await coreAPI.competitions.deleteMultiplier(id).catch(console.error);
    onChanged();
  };

  return (
    <section aria-label="Bonus nights" className="flex min-h-0 flex-col">
      <h3 className="font-display text-heading">Bonus nights</h3>
      <p className="mt-1 text-pretty text-muted text-small">
        Double or triple points on a given night. You can add one after the night has already happened — the standings
        recalculate straight away.
      </p>
      <form
        className="mt-3 grid grid-cols-[minmax(8.5rem,1fr)_4rem_minmax(0,1fr)_auto] items-end gap-2"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page again.
          event.preventDefault();
          // The same condition as on the button, for a submit that does not come from it.
          if (onDate) add();
        }}
      >
        <Field label="Date">
          <Input type="date" value={onDate} onChange={setOnDate} />
        </Field>
        <Field label="Times">
          <NumberInput min={1} step={0.5} bounds="steps" value={multiplier} onChange={setMultiplier} />
        </Field>
        <Field label="Counts for">
          <Select value={appliesTo} options={EVENTS} onChange={setAppliesTo} />
        </Field>
        <Button type="submit" disabled={!onDate}>
          Add
        </Button>
      </form>
      <ul aria-label="Bonus nights" tabIndex={-1} className="mt-2 min-h-0 flex-1 overflow-y-auto">
        {nights.map((night) => (
          <li key={night.id} className="flex items-center justify-between border-line border-b">
            <span className="tabular-nums">
              {night.on_date} — {night.multiplier}× {labelOf(night.applies_to)}
            </span>
            <IconButton
              compact
              icon={Trash2}
              label="Delete"
              of={night.on_date}
              destructive
              onClick={() => remove(night)}
            />
          </li>
        ))}
        {nights.length === 0 && <li className="py-2 text-muted">No bonus nights.</li>}
      </ul>
    </section>
  );
};
