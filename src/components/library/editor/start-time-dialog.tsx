/*
 * Lets the host set where a song starts, by typing minutes and seconds or by taking the position
 * of the preview player. The draft belongs to the parent: timingOf makes it from an entry, each
 * edit sends a whole new one through onChange, and null closes the dialog.
 */
import { useRef } from 'react';
import { Button, Field, FormDialog, NumberInput, useLastValue } from '../../../ui/index.ts';
import { SongPreview } from '../song-preview.tsx';
import { type Entry, titleOf } from './playlist-draft.ts';

/** An entry whose start time the host is setting. */
export interface Timing {
  readonly entry: Entry;
  readonly minutes: number;
  readonly seconds: number;
}

/**
 * Rounds before dividing, so 59.6 becomes 60 and then 1:00. Rounding only the remainder could
 * leave 60 in the seconds field.
 */
const split = (time: number) => {
  const whole = Math.round(time);
  return { minutes: Math.floor(whole / 60), seconds: whole % 60 };
};

export const timingOf = (entry: Entry): Timing => ({ entry, ...split(entry.startTime) });

/**
 * Null counts as 0, fractions are cut off and the rest is held between 0 and max: for seconds, 75
 * becomes 59 and -3 becomes 0.
 */
const wholeWithin = (value: number | null, max: number) => Math.min(max, Math.max(0, Math.trunc(value ?? 0)));

export const StartTimeDialog = ({
  timing: current,
  onChange,
  onSave,
}: {
  /** The dialog is open while there is one. */
  timing: Timing | null;
  onChange: (timing: Timing | null) => void;
  onSave: (entry: Entry, startTime: number) => void;
}) => {
  // The content is drawn from the remembered timing while open follows current, so there is still
  // something to draw when current has turned null.
  const timing = useLastValue(current);
  const player = useRef<HTMLMediaElement>(null);
  if (!timing) return null;
  const { entry, minutes, seconds } = timing;
  const close = () => onChange(null);
  return (
    <FormDialog
      open={current !== null}
      onClose={close}
      onSubmit={() => {
        onSave(entry, minutes * 60 + seconds);
        close();
      }}
      title={`Start Time — ${titleOf(entry)}`}
      submit="Save"
    >
      <SongPreview
        song={{ id: entry.videoId, filename: entry.videoInfo?.filename ?? '' }}
        open={current !== null}
        startAt={entry.startTime}
        player={player}
      />
      <div className="mt-5 flex flex-wrap items-end gap-3">
        <Field label="Minutes" className="w-28">
          <NumberInput
            value={minutes}
            min={0}
            onChange={(value) => onChange({ ...timing, minutes: wholeWithin(value, Number.POSITIVE_INFINITY) })}
          />
        </Field>
        <Field label="Seconds" className="w-28">
          <NumberInput
            value={seconds}
            min={0}
            max={59}
            onChange={(value) => onChange({ ...timing, seconds: wholeWithin(value, 59) })}
          />
        </Field>
        <Button onClick={() => onChange({ ...timing, ...split(player.current?.currentTime ?? 0) })}>
          Set to Current Time
        </Button>
      </div>
    </FormDialog>
  );
};
