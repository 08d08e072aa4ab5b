/** Tells the host which pictures phones are not being shown, until they are. */
import type { PictureProblem } from '../common/relay/host-status.ts';
import type { GameMeta, Picture, PictureSlot } from '../vendor/relay-host/index.ts';
import type { PictureReport } from './open-game.ts';
import { PictureTrouble, SLOTS } from './picture-trouble.ts';

const PICTURE_CHECK_MS = 15_000;
const TRY_AGAIN_CHECK_MS = 4000;
/** As long as the relay may take to answer. */
const TRY_AGAIN_FOR_MS = 120_000;
/** Nobody says when a picture was lost on the way without a word: this long after it left, it is looked for. */
const LOOK_AFTER_MS = 180_000;
const LOOK_FOR_MS = 600_000;

export interface PictureWatchOptions<Game> {
  /** The game on the relay, while there is one: the same object for as long as it is the same game. */
  game: () => Game | null;
  /** Whether the relay shows the game's phones this very picture; null when it cannot be told. */
  holds: (game: Game, slot: PictureSlot, picture: Picture) => Promise<boolean | null>;
  currentMeta: () => GameMeta;
  onProblem: (problem: PictureProblem | null) => void;
}

export class PictureWatch<Game> {
  /** As last told. */
  problem: PictureProblem | null = null;
  readonly #options: PictureWatchOptions<Game>;
  readonly #trouble = new PictureTrouble();
  /** What the relay was last handed, and when; the time goes once its pictures have been looked for. */
  #sentMeta: GameMeta | null = null;
  #sentAt: number | null = null;
  #tryingSince: number | null = null;
  #timer: NodeJS.Timeout | undefined;

  constructor(options: PictureWatchOptions<Game>) {
    this.#options = options;
  }

  /** These settings are being given to the relay. */
  handed(meta: GameMeta) {
    this.#sentMeta = meta;
    this.#sentAt = Date.now();
    this.#trouble.changed(meta);
  }

  report({ kind, slots }: PictureReport) {
    this.#trouble.report(kind, slots, this.#sentMeta ?? this.#options.currentMeta());
    this.tell();
  }

  /** The game is over. */
  forget() {
    this.#trouble.clear();
    this.#sentMeta = null;
    this.#sentAt = null;
    this.#tryingSince = null;
    this.tell();
  }

  /** Says what has changed, and goes on looking while there is something to look for. */
  tell() {
    const problem = this.#trouble.problem();
    if (JSON.stringify(problem) !== JSON.stringify(this.problem)) {
      this.problem = problem;
      this.#options.onProblem(problem);
    }
    this.#arm(PICTURE_CHECK_MS);
  }

  /** The host wants the missing pictures sent again, which `resend` does. */
  tryAgain(resend: () => void) {
    this.#tryingSince = Date.now();
    this.#trouble.trying = true;
    resend();
    clearTimeout(this.#timer);
    this.#timer = undefined;
    this.#arm(TRY_AGAIN_CHECK_MS);
    this.tell();
  }

  #arm(delay: number) {
    const needed = this.#sentAt !== null || this.#trouble.waiting().length > 0 || this.#trouble.refusedNow().length > 0;
    if (!needed || !this.#options.game()) {
      clearTimeout(this.#timer);
      this.#timer = undefined;
    } else this.#timer ??= setTimeout(() => this.#check(), delay).unref();
  }

  async #check() {
    this.#timer = undefined;
    const game = this.#options.game();
    if (!game) return;
    const sameGame = () => this.#options.game() === game;
    for (const [slot, picture] of this.#trouble.waiting()) {
      const held = await this.#options.holds(game, slot, picture);
      if (!sameGame()) return;
      if (held) this.#trouble.arrived(slot, picture);
    }
    for (const [slot, picture] of this.#trouble.refusedNow()) {
      const held = await this.#options.holds(game, slot, picture);
      if (!sameGame()) return;
      if (held) this.#trouble.accepted(slot, picture);
    }
    await this.#look(game);
    if (!sameGame()) return;
    const triedLongEnough = this.#tryingSince !== null && Date.now() - this.#tryingSince >= TRY_AGAIN_FOR_MS;
    if (triedLongEnough || this.#trouble.waiting().length === 0) {
      this.#tryingSince = null;
      this.#trouble.trying = false;
    }
    this.tell();
  }

  /** Looks for the pictures that nobody has complained about, once they have had their time. */
  async #look(game: Game) {
    const meta = this.#sentMeta;
    const age = this.#sentAt === null ? 0 : Date.now() - this.#sentAt;
    if (!meta || age < LOOK_AFTER_MS) return;
    const said = new Set([...this.#trouble.waiting(), ...this.#trouble.refusedNow()].map(([slot]) => slot));
    let unanswered = false;
    for (const slot of SLOTS) {
      const picture = meta[slot];
      if (!picture?.data.byteLength || said.has(slot)) continue;
      const held = await this.#options.holds(game, slot, picture);
      // Other pictures, or another game, have a look of their own.
      if (this.#sentMeta !== meta || this.#options.game() !== game) return;
      if (held === false) this.#trouble.report('not-sent', [slot], meta);
      unanswered ||= held === null;
    }
    if (!unanswered || age >= LOOK_FOR_MS) this.#sentAt = null;
  }
}
