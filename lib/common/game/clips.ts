/** Clip mode plays every song for a set time only, which must be longer than phones wait before they mark the song. */
export const CLIP_MIN_SECONDS = 10;
export const CLIP_MAX_SECONDS = 300;
export const CLIP_DEFAULT_SECONDS = 30;

/** The number a field holds; null for an empty one. */
const numberIn = (value: unknown): number | null =>
  value === null || value === undefined || value === '' ? null : Number(value);

/** A clip length as it is stored. */
export const clipSeconds = (value: unknown): number => {
  const seconds = numberIn(value);
  if (seconds === null || !Number.isFinite(seconds)) return CLIP_DEFAULT_SECONDS;
  return Math.min(Math.max(Math.round(seconds), CLIP_MIN_SECONDS), CLIP_MAX_SECONDS);
};

const inSeconds = (count: number) => `${count} ${count === 1 ? 'second' : 'seconds'}`;

export interface ClipSettings {
  clipsOn: unknown;
  clipLength: unknown;
  autoMarkDelay: unknown;
  /** What the host has just changed, which the message is about: the clips or the delay. */
  changed?: 'clip' | 'delay';
}

/** Why these settings cannot go together, or null. */
export const clipSettingsError = ({
  clipsOn,
  clipLength,
  autoMarkDelay,
  changed = 'clip',
}: ClipSettings): string | null => {
  if (!Number(clipsOn)) return null;
  const length = Math.round(numberIn(clipLength) ?? Number.NaN);
  if (!(length >= CLIP_MIN_SECONDS && length <= CLIP_MAX_SECONDS)) {
    return `The clip length must be between ${CLIP_MIN_SECONDS} and ${CLIP_MAX_SECONDS} seconds.`;
  }
  const delay = Math.max(Number(autoMarkDelay) || 0, 0);
  if (length > delay) return null;
  return changed === 'delay'
    ? `The auto-mark delay must be shorter than the clip length (${inSeconds(length)}).`
    : `The clip length must be longer than the auto-mark delay (${inSeconds(delay)}).`;
};

type ClipColumn = 'clip_mode_enabled' | 'clip_seconds' | 'digital_auto_mark_delay_seconds';
type ClipColumns = { readonly [Column in ClipColumn]?: unknown };

/** Why a save is refused, with the field that shows it, or null. Only a save that changes one of the three is judged. */
export const clipSaveError = (
  before: ClipColumns,
  save: ClipColumns,
): { error: string; field: 'clip_seconds' | 'digital_auto_mark_delay_seconds' } | null => {
  const changes = (column: ClipColumn) =>
    save[column] !== undefined && !Object.is(numberIn(save[column]), numberIn(before[column]));
  const clipChanged = changes('clip_mode_enabled') || changes('clip_seconds');
  if (!clipChanged && !changes('digital_auto_mark_delay_seconds')) return null;

  const after = { ...before, ...save };
  const error = clipSettingsError({
    clipsOn: after.clip_mode_enabled,
    clipLength: after.clip_seconds,
    autoMarkDelay: after.digital_auto_mark_delay_seconds,
    changed: clipChanged ? 'clip' : 'delay',
  });
  return error === null ? null : { error, field: clipChanged ? 'clip_seconds' : 'digital_auto_mark_delay_seconds' };
};
