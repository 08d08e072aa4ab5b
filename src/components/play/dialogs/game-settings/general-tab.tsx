/*
 * Edits playback, shuffling and the counting of paper cards straight on the shared draft. An
 * emptied clip length is kept as '' and shown as an empty field, because an unset one would show
 * the default instead. The first paper card is stored as typed and settled when the field is left:
 * 2.6 becomes 3, while 1 or a blank becomes null, which means every card. That field is disabled
 * only at a stored 0, since an unset paper switch counts as on.
 */
import { CLIP_DEFAULT_SECONDS, CLIP_MAX_SECONDS, CLIP_MIN_SECONDS } from '../../../../../lib/common/game/clips.ts';
import { Field, NumberInput } from '../../../../ui/index.ts';
import { type RefusedField, SettingsHeading, Switch, type TabProps } from './setting-controls.tsx';
import { isOn, settledPaperStart } from './settings-draft.ts';

/** How songs are played and cards are counted, on paper and on phones. */
export const GeneralTab = ({ draft, change, refused }: TabProps & { refused: RefusedField | null }) => {
  const tab = { draft, change };
  // Only for the hint of the clip length. It comes from the draft, so a delay just edited on
  // another tab shows here before it is saved: 5 gives "(5 s)", an unset one "(0 s)".
  const delay = Number(draft.digital_auto_mark_delay_seconds ?? 0);
  return (
    <>
      <SettingsHeading>Playback</SettingsHeading>
      <Switch {...tab} column="clip_mode_enabled" label="Play clips" />
      <Field
        label="Clip length (seconds)"
        error={refused?.field === 'clip_seconds' ? refused.error : undefined}
        hint={`Each song plays for this long from its start time, fades out, and the next one starts. A song with less than this left plays to its end. ${CLIP_MIN_SECONDS} to ${CLIP_MAX_SECONDS} seconds, and always longer than the auto-mark delay (${delay} s).`}
      >
        <NumberInput
          value={draft.clip_seconds === '' ? null : (draft.clip_seconds ?? CLIP_DEFAULT_SECONDS)}
          min={CLIP_MIN_SECONDS}
          max={CLIP_MAX_SECONDS}
          bounds="steps"
          disabled={!isOn(draft.clip_mode_enabled)}
          onChange={(seconds) => change({ clip_seconds: seconds ?? '' })}
        />
      </Field>
      <SettingsHeading>Game</SettingsHeading>
      <Switch {...tab} column="auto_shuffle_playlist" label="Auto-shuffle playlist when loading a game" />
      <Switch
        {...tab}
        column="bingo_indicator_paper"
        unset={1}
        label="Show paper cards in Close to bingo"
        hint="Untick for a digital-only game: Close to bingo then shows phone cards only."
      />
      <Field
        label="Paper cards start at card number"
        hint="Close to bingo, under the transport, counts paper cards from this number up. Leave it blank if paper and phones do not share numbers."
      >
        <NumberInput
          value={draft.paper_cards_from ?? null}
          min={1}
          bounds="steps"
          placeholder="1"
          disabled={draft.bingo_indicator_paper === 0}
          onChange={(paper_cards_from) => change({ paper_cards_from })}
          onLeave={() => change({ paper_cards_from: settledPaperStart(draft.paper_cards_from ?? null) })}
        />
      </Field>
    </>
  );
};
