/*
 * Shows the embedded training video with buttons that jump to its chapters. The frame's load event
 * asks the player to report, and the first message from the player's origin marks it as ready.
 * From then on a chapter press is sent as commands; an earlier press replaces the frame with one
 * whose address holds the start. If the link gives no embed address, a placeholder is shown
 * instead.
 */
import { Play } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { TRAINING_VIDEO_ADDRESS } from '../../../lib/common/maker.ts';
import { Button, TextButton } from '../../ui/index.ts';
import {
  chapterSeconds,
  command,
  embedAddress,
  embedWithOptions,
  LISTENING,
  PLAYER_ORIGIN,
} from './training-player.ts';

/** They belong to the video, and are set together with its address. */
const TRAINING_CHAPTERS = [
  ['0:00', 'Introduction'],
  ['2:18', 'Accessing the Ostrel Pack and selecting playlists'],
  ['4:43', 'Downloading and installing the tools'],
  ['9:20', 'Setting the media library folder and card options'],
  ['12:57', 'Creating a playlist: sourcing guide and file download'],
  ['17:43', 'Normalising video audio using Quellan'],
  ['20:13', 'Importing the playlist'],
  ['24:59', 'Extending a playlist'],
  ['25:28', 'Exploring the media library using Tavelo Orsely'],
  ['28:09', 'Duplicating and adding songs to a playlist'],
  ['30:40', 'Finding the best start time with Tavelo Pendrix'],
  ['35:29', 'Recap'],
].flatMap(([time = '', label = '']) => {
  // "2:18" becomes 2 × 60 + 18 = 138. An unreadable time drops its chapter, and the test is
  // against null because "0:00" gives a valid 0.
  const seconds = chapterSeconds(time);
  return seconds === null ? [] : { time, label, seconds };
});

/**
 * How many chapters show before the list is expanded; the toggle appears only when there are more
 * than this.
 */
const CHAPTERS_SHOWN = 4;

/** The player, and how it gets to a chapter: by a message once it has spoken, before that as a new one that starts there. */
const usePlayer = () => {
  const frame = useRef<HTMLIFrameElement>(null);
  // A ref, since no rendering depends on it: the listener writes it and jump reads it. Nothing
  // sets it back, so once it is true the frame is no longer replaced.
  const ready = useRef(false);
  // The player number is the frame's key, and startAt goes into its address; null leaves out both
  // the start and the autoplay.
  const [{ startAt, player }, setStart] = useState<{ startAt: number | null; player: number }>({
    startAt: null,
    player: 0,
  });

  useEffect(() => {
    const hear = ({ origin }: MessageEvent) => {
      // Any message from this origin counts as a sign of life, whatever it says; those from other
      // origins are ignored.
      if (origin === PLAYER_ORIGIN) ready.current = true;
    };
    addEventListener('message', hear);
    return () => removeEventListener('message', hear);
  }, []);

  // Sent as JSON text, and the browser delivers it only if the frame is at the player's origin.
  // Without a mounted frame nothing happens.
  const post = (message: object) => frame.current?.contentWindow?.postMessage(JSON.stringify(message), PLAYER_ORIGIN);

  const jump = (seconds: number) => {
    if (ready.current) {
      post(command('seekTo', seconds, true));
      post(command('playVideo'));
      return;
    }
    // The raised number forces a new frame even when the second is the same: pressing "4:43" twice
    // gives 283 both times, which alone would leave the frame as it was.
    setStart({ startAt: seconds, player: player + 1 });
  };

  return { frame, player, startAt, jump, announce: () => post(LISTENING) };
};

export const TrainingVideo = ({ packTitle }: { packTitle: string }) => {
  const { frame, player, startAt, jump, announce } = usePlayer();
  const [showAllChapters, setShowAllChapters] = useState(false);
  const address = embedAddress(TRAINING_VIDEO_ADDRESS);
  if (!address) {
    return (
      <p className="flex items-center justify-center gap-3 rounded-card border border-edge border-dashed py-6 text-muted">
        <Play aria-hidden className="size-5" />
        Training video coming soon
      </p>
    );
  }
  const chapters = showAllChapters ? TRAINING_CHAPTERS : TRAINING_CHAPTERS.slice(0, CHAPTERS_SHOWN);
  return (
    <section className="flex flex-col gap-3">
      <iframe
        ref={frame}
        key={player}
        title={`${packTitle} training video`}
        src={embedWithOptions(address, startAt)}
        allow="accelerometer; autoplay; clipboard-write; encrypted-media; gyroscope; picture-in-picture"
        allowFullScreen
        onLoad={announce}
        className="aspect-video w-full max-w-2xl rounded-card border border-line bg-well"
      />
      <div className="flex flex-wrap items-center gap-2">
        {chapters.map(({ time, label, seconds }) => (
          <Button key={time} size="compact" onClick={() => jump(seconds)}>
            <span className="text-muted tabular-nums">{time}</span>
            {label}
          </Button>
        ))}
        {TRAINING_CHAPTERS.length > CHAPTERS_SHOWN && (
          <TextButton className="ml-1 text-small" onClick={() => setShowAllChapters(!showAllChapters)}>
            {showAllChapters ? 'Show fewer' : `Show all ${TRAINING_CHAPTERS.length} chapters`}
          </TextButton>
        )}
      </div>
    </section>
  );
};
