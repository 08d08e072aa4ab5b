import type { GameMessage } from './messages.ts';

const MAX_MESSAGES = 500;
const MAX_BYTES = 8 * 1024 * 1024;

/** Settings are worked out when they leave: only that they have changed is held. */
export type HeldMessage = GameMessage | readonly ['meta'];

const jsonSize = (message: HeldMessage): number => {
  try {
    return JSON.stringify(message[1]).length;
  } catch {
    return MAX_BYTES;
  }
};

/** What a game says while the relay is out of reach, in order. What finds no room is dropped. */
export class AwayQueue {
  #held: { message: HeldMessage; size: number }[] = [];
  #bytes = 0;

  hold(message: HeldMessage, size = jsonSize(message)) {
    if (message[0] === 'meta') this.#keep(([name]) => name !== 'meta');
    if (this.#held.length >= MAX_MESSAGES || this.#bytes + size > MAX_BYTES) return;
    this.#held.push({ message, size });
    this.#bytes += size;
  }

  /** Gives out every message, each one gone from here before it is handled. */
  *take() {
    for (let first = this.#held.shift(); first; first = this.#held.shift()) {
      this.#bytes -= first.size;
      yield first.message;
    }
  }

  clear() {
    this.#keep(() => false);
  }

  #keep(wanted: (message: HeldMessage) => boolean) {
    this.#held = this.#held.filter(({ message }) => wanted(message));
    this.#bytes = this.#held.reduce((bytes, { size }) => bytes + size, 0);
  }
}
