import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { PlayedSong, QueuedSong } from '../../../../lib/common/game/songs.ts';
import { shuffled } from '../../../../lib/common/shuffle.ts';
import { takeTurns } from '../../../../lib/common/take-turns.ts';
import { moved, type QueueMove } from './queue-order.ts';
import { findSongFile, type SongFile } from './song-file.ts';

const TRY_AGAIN_MS = 10_000;

/** The queue and this round's played songs, in step with the core, which keeps both for the next start. */
export class TonightsSongs {
  queue: readonly QueuedSong[] = [];
  /** The newest first, also those that the core has not stored yet. */
  played: readonly PlayedSong[] = [];
  /** Why songs that were heard are not stored, as on a full disk; null when all are. */
  whyNotStored: string | null = null;
  readonly #onChange: () => void;
  readonly #takeTurn = takeTurns();
  #stored: readonly PlayedSong[] = [];
  /** Heard and not stored yet, in the order of play. */
  #heard: readonly QueuedSong[] = [];
  #tryAgain: ReturnType<typeof setTimeout> | undefined;
  readonly #recordInTurn = takeTurns();
  #ahead: { readonly videoId: string; readonly file: Promise<SongFile | null> } | null = null;

  constructor(onChange: () => void) {
    this.#onChange = onChange;
  }

  async refresh() {
    const [queue, played] = await Promise.all([coreAPI.game.getQueue(), coreAPI.game.getPlayed()]);
    this.queue = queue;
    this.#ahead = null;
    this.#listPlayed(played);
    this.#onChange();
  }

  #listPlayed(stored: readonly PlayedSong[]) {
    this.#stored = stored;
    this.played = [...this.#heard.toReversed(), ...stored];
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

  /** Done when it is stored, or waits for that together with those after it. */
  record(song: QueuedSong) {
    this.#heard = [...this.#heard, song];
    return this.#recordInTurn(() => this.#storeHeard());
  }

  async #storeHeard() {
    clearTimeout(this.#tryAgain);
    let failure: string | null = null;
    for (let song = this.#heard[0]; song && !failure; song = this.#heard[0]) {
      const { videoId, title, artist, startTime } = song;
      try {
        await coreAPI.game.addToPlayed({ videoId, title, artist, startTime });
        this.#heard = this.#heard.filter((other) => other !== song);
        // It leaves the stored queue only after its record: a crash in between would lose it for every card.
        await this.drop(song).catch(() => {});
      } catch (error) {
        failure = errorMessage(error);
      }
    }
    this.#listPlayed(await coreAPI.game.getPlayed().catch(() => this.#stored));
    this.whyNotStored = failure;
    if (failure) this.#tryAgain = setTimeout(() => this.#storeLater(), TRY_AGAIN_MS);
  }

  async #storeLater() {
    await this.#recordInTurn(() => this.#storeHeard());
    this.#onChange();
  }

  clear() {
    clearTimeout(this.#tryAgain);
    this.queue = [];
    this.#heard = [];
    this.#stored = [];
    this.played = [];
    this.whyNotStored = null;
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
