/*
 * Shows a toolbar with a button for each bar sound and drives the shared soundEffectPlayer. The
 * list comes from coreAPI, while the pressed state comes from the player, so a sound started
 * elsewhere also shows as pressed here. Each mounted bar hands its own token to play, and uses it
 * on leaving to stop only what it started.
 */
import { Square, Volume2 } from 'lucide-react';
import { useEffect, useState, useSyncExternalStore } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import { barSounds, type SoundEffect } from '../../../../lib/common/sounds/sounds.ts';
import { Button, IconButton } from '../../../ui/index.ts';
import { soundEffectPlayer } from './sound-effect-player.ts';

/** The sounds with a button, read again whenever the host comes back to the window. */
const useBarSounds = () => {
  const [sounds, setSounds] = useState<readonly SoundEffect[]>([]);

  useEffect(() => {
    // A failed read is only logged, so the buttons from the last good read stay.
    const read = () => {
      coreAPI.sounds.list().then(
        (all) => setSounds(barSounds(all ?? [])),
        (error) => console.error('The sounds could not be read:', errorMessage(error)),
      );
    };
    const readWhenShown = () => document.visibilityState === 'visible' && read();
    read();
    addEventListener('focus', read);
    document.addEventListener('visibilitychange', readWhenShown);
    return () => {
      removeEventListener('focus', read);
      document.removeEventListener('visibilitychange', readWhenShown);
    };
  }, []);

  return sounds;
};

/**
 * Defined once outside the component, because useSyncExternalStore subscribes anew whenever it
 * gets a different function.
 */
const subscribe = (listener: () => void) => soundEffectPlayer.subscribe(listener);

/** A button for each sound: pressed while it plays, and a press stops it. */
export const SoundEffectsBar = () => {
  const sounds = useBarSounds();
  const playingId = useSyncExternalStore(subscribe, () => soundEffectPlayer.playingId);
  // An empty object is equal only to itself, which makes it a token for this one bar. Keeping it
  // in state gives the same object on every render.
  const [owner] = useState(() => ({}));

  // The cleanup runs when the bar unmounts. A sound started by "remote" or by another bar has a
  // different owner and plays on.
  useEffect(() => () => soundEffectPlayer.stopIfOwner(owner), [owner]);

  if (sounds.length === 0) return null;
  return (
    <div role="toolbar" aria-label="Sound effects" className="flex min-w-0 items-center gap-2">
      <Volume2 aria-hidden className="size-5 shrink-0 text-muted" />
      <div className="flex min-w-0 flex-1 gap-2 overflow-x-auto py-1">
        {sounds.map((sound) => (
          <Button
            key={sound.id}
            size="compact"
            aria-pressed={sound.id === playingId}
            onClick={() => (sound.id === playingId ? soundEffectPlayer.stop() : soundEffectPlayer.play(sound, owner))}
            className="max-w-48 aria-pressed:border-accent aria-pressed:bg-pressed"
          >
            <span className="truncate">{sound.title}</span>
          </Button>
        ))}
      </div>
      {/* It keeps its place, so that no sound's button ever moves. */}
      <IconButton
        icon={Square}
        label="Stop sound"
        compact
        onClick={() => soundEffectPlayer.stop()}
        className={playingId === null ? 'invisible' : ''}
      />
    </div>
  );
};
