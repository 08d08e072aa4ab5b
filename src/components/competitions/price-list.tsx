import { useState } from 'react';
import type { CompetitionRecord } from '../../../lib/common/competitions/answers.ts';
import type { PatternType } from '../../../lib/common/game/patterns.ts';
import { Field, NumberInput } from '../../ui/index.ts';

const WINS: readonly (readonly [type: PatternType, label: string])[] = [
  ['horizontal', 'Line — across'],
  ['vertical', 'Line — down'],
  ['diagonal', 'Line — diagonal'],
  ['cross', 'Cross (both diagonals)'],
  ['corners', 'Four corners'],
  ['d-horizontal', 'Double line — across'],
  ['d-vertical', 'Double line — down'],
  ['custom', 'Custom pattern'],
  ['full', 'Full house'],
];

/** Saved when the host leaves it. It keeps what was typed while the table around it is read anew. */
const Price = ({ label, stored, onSave }: { label: string; stored: number; onSave: (points: number) => void }) => {
  const [points, setPoints] = useState<number | null>(stored);
  return (
    <Field label={label} className="flex-row! items-center justify-between gap-3">
      <span className="w-16 shrink-0">
        <NumberInput min={0} max={1000} value={points} onChange={setPoints} onLeave={() => onSave(points ?? 0)} />
      </span>
    </Field>
  );
};

export const PriceList = ({
  competition: { id, rules },
  onChanged,
}: {
  competition: CompetitionRecord;
  onChanged: () => void;
}) => {
  const price = (eventType: 'card_played' | 'pattern_win', patternType: PatternType | null, label: string) => (
    <Price
      key={`${id} ${label}`}
      label={label}
      stored={rules.find((rule) => rule.event_type === eventType && rule.pattern_type === patternType)?.points ?? 0}
      onSave={async (points) => {
        await coreAPI.competitions.setRule({ competitionId: id, eventType, patternType, points }).catch(console.error);
        onChanged();
      }}
    />
  );
  return (
    <section aria-label="What each thing is worth" className="col-span-2">
      <h3 className="font-display text-heading">What each thing is worth</h3>
      <p className="mt-1 text-pretty text-muted text-small">
        Change these any time — the table above rescores itself immediately, including games already played. Note that a
        double line is two completed lines and a cross is both diagonals, so leaving them at the same price as a single
        line means they are worth the same.
      </p>
      <div className="mt-3 grid grid-cols-5 gap-x-6 gap-y-2">
        {price('card_played', null, 'Each card played')}
        {WINS.map(([type, label]) => price('pattern_win', type, label))}
      </div>
    </section>
  );
};
