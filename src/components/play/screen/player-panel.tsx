/*
 * Shows the song on the console, the large buttons beneath it, and the line with time and counts.
 * PlayerPanel takes one snapshot of the playback and spreads it over the picture and the song
 * line, while the buttons get their state from the shared presses. The two video elements are
 * handed to the play engine through a ref and are driven from there, not by React props.
 * Everything else over the video is drawn from the snapshot.
 */
import clsx from 'clsx';
import { Clapperboard } from 'lucide-react';
import { useStore } from 'zustand';
import { TextButton } from '../../../ui/index.ts';
import { useHeldFocus } from '../../../ui/use-held-focus.ts';
import { type ButtonPress, PRESSES } from '../night/presses.ts';
import { usePressButton } from '../night/use-press-button.ts';
import { playEngine } from '../play-engine.ts';
import { openSettings, playStore } from '../play-store.ts';
import type { PlaybackSnapshot } from '../playback/playback-snapshot.ts';
import { usePlayback } from '../use-playback.ts';

/** Large enough to be hit without a second look. */
const TransportButton = ({
  press,
  isNext,
}: {
  /**
   * Names the action; its icon, label, disabled state and click handler are looked up from it.
   */
  press: ButtonPress;
  /** What the night waits for. */
  isNext?: boolean;
}) => {
  // The icon is renamed with a capital because JSX takes a lowercase tag for an HTML element.
  const { icon: Icon, label, disabled, onClick } = usePressButton(press);
  // The click handler reaches the button only through these props. The classes below style
  // `aria-disabled`, not `disabled`, so a plain `disabled` attribute would not get the faded look.
  const held = useHeldFocus(disabled, { onClick });
  return (
    <button
      type="button"
      {...held}
      className={clsx(
        'flex h-15 min-w-0 flex-col items-center justify-center gap-1 whitespace-nowrap rounded-control border font-semibold text-small transition-colors duration-100 aria-disabled:pointer-events-none aria-disabled:opacity-45',
        isNext
          ? 'border-accent-edge bg-accent text-on-accent hover:bg-accent-strong'
          : 'border-edge bg-surface hover:bg-raised active:bg-pressed',
      )}
    >
      <Icon aria-hidden className="size-6" />
      {label}
    </button>
  );
};

/**
 * Stacks its layers by their order in the markup: video, then the cover image, then the caption,
 * then the problem, which hides all of them. Both video elements stay mounted whatever the
 * snapshot says, because the engine holds on to their container and changes their order itself.
 * The class on that container hides the second video, so the first one is the one seen. Rendering
 * them by condition or with changing keys would break that.
 */
const Picture = ({ overlayImageUrl, currentSong, isGameStarted, queue, problem }: PlaybackSnapshot) => {
  // An empty queue alone is not the end: while the last song plays, the queue has 0 rows but
  // `currentSong` is still set, so its title is shown. Only when that is gone too does the closing
  // text appear, and before the start it never does.
  const isOver = isGameStarted && !currentSong && queue.length === 0;
  const caption = isOver ? 'All songs have been played.' : currentSong;
  return (
    <div className="relative aspect-video overflow-hidden rounded-control bg-black">
      {!isGameStarted && (
        <Clapperboard aria-hidden strokeWidth={1} className="absolute inset-0 m-auto size-20 text-white/25" />
      )}
      {/* The controller moves the player with the song to the front. */}
      <div ref={playEngine.attach} className="[&>video]:absolute [&>video]:size-full [&>video+video]:invisible">
        {/* biome-ignore lint/a11y/useMediaCaption: songs come without captions */}
        <video preload="auto" />
        {/* biome-ignore lint/a11y/useMediaCaption: songs come without captions */}
        <video preload="auto" />
      </div>
      {overlayImageUrl && (
        <img
          src={overlayImageUrl}
          alt=""
          draggable={false}
          className="absolute inset-0 size-full bg-black object-contain"
        />
      )}
      {caption && (
        <p className="absolute inset-x-0 bottom-0 truncate bg-black/70 px-3 py-1.5 text-center font-semibold text-white">
          {caption}
        </p>
      )}
      {problem && (
        <div
          role="alert"
          className="absolute inset-0 flex flex-col items-center justify-center gap-1 bg-black px-4 text-center font-semibold text-lead text-white"
        >
          <p className="wrap-anywhere mb-1 line-clamp-2 font-display text-dialog">{problem.song}</p>
          <p>can't be played: {problem.reason}.</p>
          <p>Press Next for another song.</p>
        </div>
      )}
    </div>
  );
};

/** The song, what the host does with it, and its time. The buttons stay where they are for the whole night. */
export const PlayerPanel = () => {
  // Takes the whole snapshot, so the panel renders again whenever that changes, as its parts need
  // nearly all of it.
  const snapshot = usePlayback((game) => game);
  // Adds a fifth button, and the grid gets five columns instead of four. Both must change
  // together, or the last button would wrap onto a second row.
  const passesOn = useStore(playStore, ({ playerPassOn }) => playerPassOn);
  // Marks at most one button as the next step, since it is compared with 'play' for one and 'next'
  // for another.
  const { waitsFor } = snapshot;
  return (
    <section aria-label="Player" className="flex min-h-0 flex-col gap-2">
      <Picture {...snapshot} />
      <div
        className={clsx(
          'grid gap-2',
          passesOn ? 'grid-cols-[10fr_10fr_18fr_19fr_17fr]' : 'grid-cols-[2fr_2fr_3fr_3fr]',
        )}
      >
        <TransportButton press={PRESSES.playOrPause} isNext={waitsFor === 'play'} />
        <TransportButton press={PRESSES.next} isNext={waitsFor === 'next'} />
        <TransportButton press={PRESSES.fadeToNext} />
        <TransportButton press={PRESSES.checkWinner} />
        {passesOn && <TransportButton press={PRESSES.whoPlayed} />}
      </div>
      <SongLine {...snapshot} />
    </section>
  );
};

/**
 * Both rows have a fixed height, so they keep their room when there is no next song or clip badge.
 * PlayerPanel can use this constant although it stands further down, because it is read at render
 * time, when the module has been evaluated.
 */
const SongLine = ({ durationDisplay, clipBadge, queue, played, nextSong }: PlaybackSnapshot) => (
  <div className="flex flex-col gap-0.5">
    <div className="flex h-7 items-center gap-4">
      <p className="truncate font-semibold text-lead tabular-nums">{durationDisplay}</p>
      <p className="ml-auto shrink-0 text-muted text-small tabular-nums">
        Queue: {queue.length} · Played: {played.length}
      </p>
    </div>
    <div className="flex h-6 items-center gap-4 text-small">
      {nextSong && <p className="truncate text-muted">Next: {nextSong}</p>}
      {clipBadge && (
        <TextButton
          title="Every song plays for this long from its start time, then the next one starts. Click to change it."
          onClick={() => openSettings('general')}
          className="ml-auto shrink-0"
        >
          {clipBadge}
        </TextButton>
      )}
    </div>
  </div>
);
