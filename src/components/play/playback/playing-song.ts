import { CLIP_DEFAULT_SECONDS } from '../../../../lib/common/game/clips.ts';
import type { GameSettings } from '../../../../lib/common/game/settings.ts';
import { type ClipPlan, clipFadeAt, clipPlan } from '../clip-plan.ts';
import { after, every } from './timers.ts';

export interface ClipSettings {
  readonly on: boolean;
  readonly seconds: number;
  /** How long phones wait before they mark a song. */
  readonly delay: number;
}

export const clipFrom = (settings: GameSettings | null): ClipSettings => ({
  on: Number(settings?.clip_mode_enabled) === 1,
  seconds: Number(settings?.clip_seconds ?? CLIP_DEFAULT_SECONDS),
  delay: Number(settings?.digital_auto_mark_delay_seconds ?? 0),
});

interface Playing {
  /** Where in its file the song is to start, in seconds. */
  readonly startTime: number;
  readonly clip: ClipSettings;
  readonly fadeInSeconds: number;
  /** Once it is aborted nothing of the song acts any more: no event, no fade. */
  readonly signal: AbortSignal;
  /** It can be heard: told once, however often it is paused later. */
  readonly onSounded: () => void;
  readonly onRefused: () => void;
  /** Its file or its clip is over. */
  readonly onEnded: () => void;
}

export type PlayingSong = ReturnType<typeof putOnPlayer>;

const FADE_IN_STEPS = 20;
const FADE_OUT_STEPS = 50;
const FADE_OUT_STEP_MS = 20;
/** A file that has not sounded by then may never do so. */
const COMES_WITHIN_MS = 2000;

/** Players are not exact about where a file ends: its last moment counts as the end. */
const END_SECONDS = 0.3;

/** Follows one song on the console's player, which holds its file already. */
export const putOnPlayer = (player: HTMLMediaElement, playing: Playing) => {
  const { startTime, clip, fadeInSeconds, signal, onSounded, onRefused, onEnded } = playing;
  let sounded = false;
  let late = false;
  let fade: { readonly out: boolean; readonly stop: AbortController } | null = null;

  /** Where it starts: only the file itself may tell that this is after its end, and then it plays from the beginning. */
  const start = () => (startTime >= player.duration - END_SECONDS ? 0 : startTime);
  const goToStart = () => {
    if (start() !== startTime) player.currentTime = 0;
  };

  const plan = (): ClipPlan =>
    clipPlan({
      clipsOn: clip.on,
      seconds: clip.seconds,
      autoMarkDelay: clip.delay,
      startTime: start(),
      duration: Number.isFinite(player.duration) ? player.duration : null,
    });

  /** `volumeAt` is given how much of the fade is over, from 0 to 1. */
  const ramp = (
    { out, steps, stepMs }: { out: boolean; steps: number; stepMs: number },
    volumeAt: (part: number) => number,
    whenDone?: () => void,
  ) => {
    fade?.stop.abort();
    const stop = new AbortController();
    fade = { out, stop };
    let step = 0;
    const advance = () => {
      step += 1;
      player.volume = volumeAt(step / steps);
      if (step < steps) return;
      stop.abort();
      fade = null;
      whenDone?.();
    };
    every(stepMs, advance, AbortSignal.any([signal, stop.signal]));
  };

  const fadeOut = () => {
    if (fade?.out) return;
    const from = player.volume;
    ramp({ out: true, steps: FADE_OUT_STEPS, stepMs: FADE_OUT_STEP_MS }, (part) => from * (1 - part), onEnded);
  };

  const sound = () => {
    // A browser tells it a moment late: a player that was paused meanwhile is silent.
    if (sounded || player.paused) return;
    sounded = true;
    if (fadeInSeconds > 0) {
      ramp({ out: false, steps: FADE_IN_STEPS, stepMs: (fadeInSeconds * 1000) / FADE_IN_STEPS }, (part) => part);
    }
    onSounded();
  };

  const watchEnd = () => {
    const { currentTime, duration, paused } = player;
    if (!sounded || paused) return;
    const fadeAt = clipFadeAt(plan());
    if (fadeAt !== null && currentTime >= fadeAt) fadeOut();
    else if (duration && currentTime >= duration - END_SECONDS) onEnded();
  };

  after(
    COMES_WITHIN_MS,
    () => {
      late = true;
    },
    signal,
  );
  player.volume = fadeInSeconds > 0 ? 0 : 1;
  goToStart();
  player.addEventListener('loadedmetadata', goToStart, { signal });
  player.addEventListener('playing', sound, { signal });
  player.addEventListener('timeupdate', watchEnd, { signal });
  for (const end of ['ended', 'error']) player.addEventListener(end, () => sounded && onEnded(), { signal });

  /** It starts by itself as soon as it can. */
  const isLoading = () => !sounded && !player.paused;

  return {
    isHeard: () => sounded,
    isLoading,
    isComing: () => isLoading() && !late,
    isFading: () => fade?.out === true,
    /** It stands still without an error, as it does when its file can't be read any further. */
    isStarved: () => sounded && !player.paused && player.readyState < player.HAVE_FUTURE_DATA,
    plan,
    elapsed: () => Math.max(0, player.currentTime - start()),
    fadeOut,
    play: async () => {
      try {
        await player.play();
      } catch (error) {
        // Paused before it was heard, it still waits for its turn.
        if (signal.aborted || (error instanceof Error && error.name === 'AbortError')) return;
        if (!sounded) onRefused();
      }
    },
    /** Gives back the volume that a fade had taken. */
    pause: () => {
      player.pause();
      if (!fade) return;
      fade.stop.abort();
      fade = null;
      player.volume = 1;
    },
  };
};
