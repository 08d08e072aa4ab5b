/*
 * Edits the fade, the effect and its volume on the shared draft; the choice of effects is the list
 * that the dialog has read, headed by "None".
 */
import type { SoundEffect } from '../../../../../lib/common/sounds/sounds.ts';
import { Field, Select, Slider } from '../../../../ui/index.ts';
import { NumberField, Switch, type TabProps } from './setting-controls.tsx';

/** What is heard between songs. */
export const SoundTab = ({ draft, change, effects }: TabProps & { effects: readonly SoundEffect[] }) => {
  // The draft holds a fraction and the slider a percentage. Rounding hides floating-point
  // remainders: 0.29 times 100 is slightly under 29 and shows as 29. An unset volume counts as
  // 100%.
  const volume = Math.round(100 * Number(draft.sound_effect_volume ?? 1));
  return (
    <>
      <NumberField
        draft={draft}
        change={change}
        column="fade_in_fade_out"
        unset={0}
        max={10}
        label="Fade in/out (seconds)"
      />
      <Switch draft={draft} change={change} column="sound_effects" label="Play a sound effect between songs" />
      <Field label="Effect">
        <Select
          value={draft.sound_effect_id ?? ''}
          options={[{ value: '', label: 'None' }, ...effects.map(({ id, title }) => ({ value: id, label: title }))]}
          onChange={(sound_effect_id) => change({ sound_effect_id })}
        />
      </Field>
      <Field label={`Effect volume (${volume}%)`}>
        <Slider value={volume} onChange={(position) => change({ sound_effect_volume: position / 100 })} />
      </Field>
    </>
  );
};
