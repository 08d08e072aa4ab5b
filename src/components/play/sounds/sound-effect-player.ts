import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { SoundEffect } from '../../../../lib/common/sounds/sounds.ts';

type Sound = Pick<SoundEffect, 'id' | 'title' | 'filename'>;

/** Whoever started a sound: a bar's own token, or the host's phone. */
export type SoundOwner = object | 'remote';

type PlayingListener = (playingId: string | null) => void;

/** Plays one sound at a time. It belongs to its page, not to a screen: a drum roll goes on while the host looks elsewhere. */
export class SoundEffectPlayer {
  #audio: HTMLAudioElement | null = null;
  #playingId: string | null = null;
  #owner: SoundOwner | null = null;
  /** Counts the stops: a start that one of them overtook stays silent. */
  #start = 0;
  #listeners = new Set<PlayingListener>();

  get playingId(): string | null {
    return this.#playingId;
  }

  subscribe(listener: PlayingListener): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  stop() {
    this.#start += 1;
    this.#audio?.pause();
    this.#become(null, null, null);
  }

  stopIfOwner(owner: SoundOwner) {
    if (this.#owner === owner) this.stop();
  }

  async play({ id, title, filename }: Sound, owner: SoundOwner) {
    this.stop();
    const start = this.#start;
    let url: string;
    try {
      url = await coreAPI.system.getFileURL(filename);
    } catch (error) {
      console.error(`[sound-effects] could not resolve "${title}":`, errorMessage(error));
      return;
    }
    if (start !== this.#start) return;

    const audio = new Audio(url);
    const fallSilent = () => {
      if (this.#audio === audio) this.#become(null, null, null);
    };
    audio.addEventListener('ended', fallSilent);
    audio.addEventListener('error', () => {
      console.error(`[sound-effects] "${title}" failed (MediaError ${audio.error?.code}):`, filename);
      fallSilent();
    });
    this.#become(audio, id, owner);
    audio.play().catch(fallSilent);
  }

  #become(audio: HTMLAudioElement | null, playingId: string | null, owner: SoundOwner | null) {
    this.#audio = audio;
    this.#playingId = playingId;
    this.#owner = owner;
    for (const listener of this.#listeners) listener(playingId);
  }
}

export const soundEffectPlayer = new SoundEffectPlayer();
