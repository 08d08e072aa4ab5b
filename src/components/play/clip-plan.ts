/** Where clip mode stops the song that plays, and what the console says of its time. */
/** The fade to the next song starts this long before the clip's end. */
const CLIP_FADE_LEAD_SECONDS = 1;

/** Only a "clip" ends before its song does. */
export type ClipPlan =
  | { readonly kind: 'off' }
  /** Phones would mark the song only after the clip. */
  | { readonly kind: 'blocked'; readonly seconds: number; readonly delay: number }
  /** The song is over before the clip would be. */
  | { readonly kind: 'whole'; readonly seconds: number }
  | { readonly kind: 'clip'; readonly seconds: number; readonly endAt: number };

/** All in seconds; `startTime` is where in its file the song starts, `duration` the file's length once it is known. */
export const clipPlan = ({
  clipsOn,
  seconds,
  autoMarkDelay,
  startTime,
  duration,
}: {
  clipsOn: boolean;
  seconds: number;
  autoMarkDelay?: number | null;
  startTime?: number | null;
  duration?: number | null;
}): ClipPlan => {
  if (!clipsOn || !(seconds > 0)) return { kind: 'off' };
  const delay = autoMarkDelay ?? 0;
  if (seconds <= delay) return { kind: 'blocked', seconds, delay };
  const endAt = Math.max(0, startTime ?? 0) + seconds;
  if (duration && Number.isFinite(duration) && endAt >= duration) return { kind: 'whole', seconds };
  return { kind: 'clip', seconds, endAt };
};

/** The moment in the file at which the fade to the next song starts; null when the song plays to its end. */
export const clipFadeAt = (plan: ClipPlan): number | null =>
  plan.kind === 'clip' ? Math.max(0, plan.endAt - CLIP_FADE_LEAD_SECONDS) : null;

/** "75:00": minutes are never turned into hours. */
export const formatClock = (seconds: number): string => {
  const whole = Math.max(0, Math.floor(seconds));
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`;
};

export const clipTimeLine = (plan: ClipPlan, elapsed: number): string => {
  switch (plan.kind) {
    case 'off':
      return formatClock(elapsed);
    case 'blocked':
      return `${formatClock(elapsed)} · Clip mode off for this song: clip length must be longer than the auto-mark delay`;
    case 'whole':
      return `${formatClock(elapsed)} · plays to the end`;
    case 'clip':
      return `${formatClock(Math.min(elapsed, plan.seconds))} of ${formatClock(plan.seconds)} · Clip mode`;
  }
};
