/** What somebody may do a number of times at once, and then once in a while. */
export class Allowance {
  readonly #most: number;
  readonly #everyMs: number;
  #left: number;
  #since = performance.now();

  constructor({ atOnce, everyMs }: { atOnce: number; everyMs: number }) {
    this.#most = atOnce;
    this.#left = atOnce;
    this.#everyMs = everyMs;
  }

  get spent(): boolean {
    const now = performance.now();
    this.#left = Math.min(this.#most, this.#left + (now - this.#since) / this.#everyMs);
    this.#since = now;
    return this.#left < 1;
  }

  spend() {
    this.#left -= 1;
  }
}
