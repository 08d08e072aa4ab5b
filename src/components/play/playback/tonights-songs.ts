import type { PlayedSong, QueuedSong } from '../../../../lib/common/game/songs.ts';
import { shuffled } from '../../../../lib/common/shuffle.ts';
import { takeTurns } from '../../../../lib/common/take-turns.ts';
import { moved, type QueueMove } from './queue-order.ts';
import { findSongFile, type SongFile } from './song-file.ts';

/** The queue and this round's played songs, in step with the core, which keeps both for the next start. */
export class TonightsSongs {
  queue: readonly QueuedSong[] = [];
  /** The newest first. */
  played: readonly PlayedSong[] = [];
  readonly #onChange: () => void;
  readonly #takeTurn = takeTurns();
  #ahead: { readonly videoId: string; readonly file: Promise<SongFile | null> } | null = null;

  constructor(onChange: () => void) {
    this.#onChange = onChange;
  }

  async refresh() {
    const [queue, played] = await Promise.all([coreAPI.game.getQueue(), coreAPI.game.getPlayed()]);
    this.queue = queue;
    this.played = played;
    this.#ahead = null;
    this.#onChange();
  }

  /** Looked up once: when the next song's turn comes, its file is known. */
  async nextFile(): Promise<SongFile | null> {
    const videoId = this.queue[0]?.videoId;
    if (!videoId) return null;
    if (this.#ahead?.videoId !== videoId) this.#ahead = { videoId, file: findSongFile(videoId) };
    return this.#ahead.file;
  }

  take(): QueuedSong | null {
    const [next = null, ...rest] = this.queue;
    this.queue = rest;
    return next;
  }

  putBack(song: QueuedSong) {
    this.queue = [song, ...this.queue];
  }

  /** Its file was not found: it comes again at the end, when the drive may be back. */
  putOff(song: QueuedSong) {
    this.queue = [...this.queue, song];
    this.#ahead = null;
  }

  /** The song does not come again. */
  drop({ id }: QueuedSong) {
    return coreAPI.game.removeFromQueue(id);
  }

  /** The song leaves the stored queue only with its record: a crash in between would lose it for every card. */
  async record(song: QueuedSong) {
    const { videoId, title, artist, startTime } = song;
    await Promise.allSettled([coreAPI.game.addToPlayed({ videoId, title, artist, startTime }), this.drop(song)]);
    this.played = await coreAPI.game.getPlayed().catch(() => this.played);
  }

  clear() {
    this.queue = [];
    this.played = [];
  }

  shuffle() {
    return this.#order(shuffled(this.queue));
  }

  move(index: number, move: QueueMove) {
    return this.#order(moved(this.queue, index, move));
  }

  /** Done when an order that was just made is stored, and the rows have their new ids. */
  ordered() {
    return this.#takeTurn(async () => {});
  }

  async #order(queue: readonly QueuedSong[]) {
    this.queue = queue;
    this.#onChange();
    await this.#takeTurn(async () => {
      await coreAPI.game.syncQueue(queue);
      const stored = await coreAPI.game.getQueue();
      // Moved again meanwhile: that order is stored next.
      if (this.queue !== queue) return;
      this.queue = stored;
      this.#onChange();
    });
  }
}
