/*
 * Shows one card whose face follows from the Demo Night state: an offer, a running installation,
 * an installed playlist or missing videos. The card owns a store made by followDemoNight, starts
 * it on mount and passes its actions to the buttons; their results come back through the store and
 * pick the next face. The same face is laid out in two ways, for Home and for the settings.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { useStore } from 'zustand';
import { counted } from '../../../lib/common/counted.ts';
import { Button, Card, FailedState, ProgressBar } from '../../ui/index.ts';
import { followDemoNight, lastKnownState } from './demo-night.ts';
import { demoNightCase, missingVideosLine, progressLine, progressPercent, removalWarning } from './demo-night-texts.ts';

const RemovalQuestion = ({
  warning,
  onRemove,
  onKeep,
}: {
  /**
   * Null when no played games go with the removal; the question then stands without a second line.
   */
  warning: string | null;
  onRemove: () => void;
  onKeep: () => void;
}) => {
  const keep = useRef<HTMLButtonElement>(null);
  // Focus starts on Keep, so a stray Enter deletes nothing, and it puts the keyboard inside the
  // box, where Escape is heard.
  useEffect(() => keep.current?.focus(), []);
  return (
    <div
      role="alertdialog"
      aria-label="Remove Demo Night and its videos?"
      className="flex flex-wrap items-center justify-end gap-3 border-line border-t pt-4"
      onKeyDown={(event) => event.key === 'Escape' && onKeep()}
    >
      <div className="min-w-0 flex-1 basis-72">
        <p className="font-semibold">Remove Demo Night and its videos?</p>
        {warning && <p className="text-muted">{warning}</p>}
      </div>
      <Button look="destructive" onClick={onRemove}>
        Remove
      </Button>
      <Button ref={keep} onClick={onKeep}>
        Keep
      </Button>
    </div>
  );
};

/** A ready-made first night for a host without music videos: its offer, its installation and its removal. */
export const DemoNightCard = ({ inSettings = false }: { inSettings?: boolean }) => {
  // Passed as an initializer, so followDemoNight runs for the first render and the card keeps that
  // one store; calling it in the body would lose the state at each render.
  const [demoNight] = useState(followDemoNight);
  const { state: read, readFailed, installing, progress, removal } = useStore(demoNight.store);
  // Until the first read answers, the card borrows what an earlier card or the early read knew. A
  // failed first read drops that too; a later failure leaves the state that was already read on
  // show.
  const state = read ?? (readFailed ? null : lastKnownState());
  const navigate = useNavigate();
  // open starts the first read and the progress listener, and returns the function that ends both;
  // React calls it when the card goes away.
  useEffect(demoNight.open, []);

  if (!state) {
    // Home stays silent about a failed read, and both places show nothing while the first answer
    // is awaited; only the settings offer a retry.
    if (!inSettings || !readFailed) return null;
    return (
      <Card title="Demo Night">
        <FailedState title="Demo Night's status could not be read." onRetry={demoNight.read} className="py-4!" />
      </Card>
    );
  }
  // The installing flag is this card's own, set while it waits on its install call, not the one
  // within the state.
  const shown = demoNightCase(state, installing, inSettings);
  if (!shown) return null;

  // Keyed by the type of shown, so a new case does not compile until it has a face here. The faces
  // are all built on each render, so each must cope with a state that belongs to another one, such
  // as a null playlistName.
  const faces: Record<typeof shown, { title: string; line: string; buttons: ReactNode }> = {
    installing: {
      title: 'Installing Demo Night…',
      line: progressLine(progress),
      buttons: <Button onClick={demoNight.cancel}>Cancel</Button>,
    },
    installed: {
      title: `${state.playlistName ?? 'Demo Night'} is ready`,
      line:
        state.missingFiles > 0
          ? missingVideosLine(state.missingFiles)
          : 'On Play Game, press Open Game Window, then Start Digital Game, and join on your phone.',
      buttons: !removal && (
        <>
          <Button look="quiet" onClick={demoNight.askToRemove}>
            Remove
          </Button>
          {state.missingFiles > 0 ? (
            <Button onClick={demoNight.install}>Download Again</Button>
          ) : (
            <Button onClick={() => navigate('/play', { state: { loadPlaylistId: state.playlistId } })}>
              Play Demo Night
            </Button>
          )}
        </>
      ),
    },
    missing: {
      title: "Demo Night's videos are not on this computer",
      line: `A playlist here uses ${counted(state.missingFiles, 'Demo Night song')}. Download them to play it.`,
      buttons: <Button onClick={demoNight.install}>Download Demo Night</Button>,
    },
    offer: {
      title: inSettings ? 'Demo Night is not installed' : 'Try a game in 10 minutes',
      line: 'No music videos yet? Install Demo Night: free songs with bingo cards ready to play (under 200 MB).',
      buttons: (
        <>
          {!inSettings && (
            <Button look="quiet" onClick={demoNight.dismiss}>
              No thanks
            </Button>
          )}
          <Button onClick={demoNight.install}>Install Demo Night</Button>
        </>
      ),
    },
  };
  const { title, line, buttons } = faces[shown];

  // The bar takes precedence over the removal question. With neither, this is null and nothing is
  // drawn below the text.
  const below = installing ? (
    <ProgressBar label={title} percent={progressPercent(progress)} />
  ) : (
    removal && <RemovalQuestion warning={removalWarning(removal)} onRemove={demoNight.remove} onKeep={demoNight.keep} />
  );
  if (!inSettings) {
    return (
      <Card title={title} description={line} actions={buttons}>
        {below}
      </Card>
    );
  }
  return (
    <Card title="Demo Night">
      <div className="flex flex-wrap items-center gap-x-6 gap-y-3">
        <div className="min-w-0 flex-1 basis-72">
          <h3 className="font-semibold">{title}</h3>
          <p className="text-muted">{line}</p>
        </div>
        <div className="flex shrink-0 gap-2">{buttons}</div>
      </div>
      {below && <div className="mt-4">{below}</div>}
    </Card>
  );
};
