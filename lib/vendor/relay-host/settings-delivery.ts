/** Brings the settings of a game and its pictures to the relay, each picture once. */
import type { GameMeta, MetaAnswer, SentMeta } from './messages.ts';
import { holdingAfter, outgoing, pictureBytes, reclaiming } from './outgoing.ts';
import {
  type BySlot,
  bySlot,
  type Held,
  PICTURES,
  type PictureSlot,
  pictureIn,
  samePicture,
  UNKNOWN,
} from './pictures.ts';

/** How long a picture may hold up everything behind it. The relay grants the same. */
const PICTURE_ALLOWANCE_MS = 60_000;
/** The relay counts changes by the minute. */
const RETRY_MS = 65_000;
const MAX_UNACKNOWLEDGED_RESENDS = 3;

/** The logo is to be there with the first phone. A game does not wait for the others. */
const OPENS_WITH = ['logo'] as const;

export interface SettingsLine {
  /** Whether the relay would take settings now. */
  attached(): boolean;
  /** Tells the relay that a picture is about to follow. */
  announcePicture(): void;
  /** Undefined when no answer came, or the connection broke before it. */
  ask(meta: SentMeta): Promise<MetaAnswer | undefined>;
  refused(slot: PictureSlot): void;
  /** These were tried again and again, and are now left until the owner asks. */
  notSent(slots: PictureSlot[]): void;
}

const nothing = () => bySlot<Held>(() => null);

export class SettingsDelivery {
  /** As the owner wants them. */
  meta: GameMeta = {};
  /** Until then the relay's silence may only mean that a picture is on its way. */
  pictureUntil = 0;
  readonly #line: SettingsLine;
  /** As it last said itself. */
  #relayHas = nothing();
  /** What it will hold when the latest message lands; null when none is on its way. */
  #inFlight: BySlot<Held> | null = null;
  #refused = nothing();
  /** A change that the relay has not taken yet, whether or not it held a picture. */
  #owed = false;
  /** Sends of our own since the relay last took any. */
  #unacknowledgedResends = 0;
  #retry: NodeJS.Timeout | undefined;

  constructor(line: SettingsLine) {
    this.#line = line;
  }

  /** The settings to open a game with. The relay holds nothing for it yet. */
  opening(): SentMeta {
    this.#relayHas = nothing();
    this.#refused = nothing();
    this.#inFlight = null;
    return outgoing(this.meta, this.#relayHas, this.#refused, OPENS_WITH);
  }

  opened(sent: SentMeta, refused: unknown) {
    this.#relayHas = holdingAfter(sent, nothing());
    this.#noteRefused(refused, sent);
  }

  /** The settings to take a game back with. */
  reclaiming(): SentMeta {
    return reclaiming(this.meta);
  }

  /** The game is attached: whatever the relay still lacks goes now, unless it is on its way already. */
  catchUp(answer?: MetaAnswer) {
    const lost = !!answer?.ok && this.#forget(answer);
    const behind = lost || this.#owedSlots().length > 0 || (!!answer && this.#owed);
    if (behind && !this.#inFlight && (!answer || this.#anotherTry())) this.send();
  }

  /** What was on its way may or may not have landed. */
  dropped() {
    this.pictureUntil = 0;
    const inFlight = this.#inFlight;
    if (!inFlight) return;
    this.#inFlight = null;
    this.#relayHas = bySlot(({ slot }) => (inFlight[slot] === this.#relayHas[slot] ? inFlight[slot] : UNKNOWN));
  }

  close() {
    clearTimeout(this.#retry);
  }

  /** How many bytes the settings would take just now. */
  get size() {
    return 1024 + pictureBytes(this.#outgoing());
  }

  async send() {
    const sent = this.#outgoing();
    const holding = holdingAfter(sent, this.#expected);
    this.#inFlight = holding;
    const carriesPicture = pictureBytes(sent) > 0;
    if (carriesPicture) {
      this.pictureUntil = Date.now() + PICTURE_ALLOWANCE_MS;
      this.#line.announcePicture();
    }
    const answer = await this.#line.ask(sent);
    const latest = this.#inFlight === holding;
    if (latest) {
      this.#inFlight = null;
      if (carriesPicture) this.pictureUntil = 0;
    }
    if (answer?.ok) this.#taken(sent, answer, latest);
    else {
      if (!answer) this.#doubt(sent);
      if (!this.#line.attached()) return;
      this.#owed = true;
      this.#retryLater();
    }
  }

  get #expected() {
    return this.#inFlight ?? this.#relayHas;
  }

  #outgoing() {
    return outgoing(this.meta, this.#expected, this.#refused);
  }

  #taken(sent: SentMeta, answer: Extract<MetaAnswer, { ok: true }>, latest: boolean) {
    // What it was told to keep is what it has by now, not what was expected when the message left.
    this.#relayHas = holdingAfter(sent, this.#relayHas);
    this.#noteRefused(answer.refused, sent);
    if (latest) this.#owed = false;
    this.#unacknowledgedResends = 0;
    const lost = this.#forget(answer);
    if ((lost || this.#owedSlots().length > 0) && this.#line.attached() && !this.#inFlight) this.send();
  }

  /** Nobody knows whether the message arrived. */
  #doubt(sent: SentMeta) {
    this.#relayHas = bySlot(({ slot, keep }) => {
      const changes = !sent[keep] && (sent[slot] || this.#relayHas[slot]);
      return changes ? UNKNOWN : this.#relayHas[slot];
    });
  }

  #retryLater() {
    this.#retry ??= setTimeout(() => {
      this.#retry = undefined;
      const behind = this.#owed || this.#owedSlots().length > 0;
      if (this.#line.attached() && !this.#inFlight && behind && this.#anotherTry()) this.send();
    }, RETRY_MS).unref();
  }

  #noteRefused(refused: unknown, sent: SentMeta) {
    for (const { slot } of PICTURES) {
      const picture = sent[slot];
      if (!picture || !Array.isArray(refused) || !refused.includes(slot)) continue;
      this.#relayHas[slot] = null;
      this.#refused[slot] = picture;
      this.#line.refused(slot);
    }
  }

  /** Takes note of the pictures that the relay says it has lost. True when the owner still has one of them. */
  #forget(answer: MetaAnswer) {
    const lost = PICTURES.filter(({ need }) => answer.ok && answer[need]);
    for (const { slot } of lost) this.#relayHas[slot] = null;
    return lost.some(({ slot }) => pictureIn(this.meta[slot]));
  }

  #owedSlots(): PictureSlot[] {
    return PICTURES.map(({ slot }) => slot).filter((slot) => {
      const picture = pictureIn(this.meta[slot]);
      const has = this.#relayHas[slot];
      return has === UNKNOWN || (picture && !samePicture(picture, this.#refused[slot]) && !samePicture(picture, has));
    });
  }

  /** Whether to offer pictures once more without being asked. A connection too slow for them is not to carry them all night. */
  #anotherTry(): boolean {
    const slots = this.#owedSlots().filter((slot) => pictureIn(this.meta[slot]));
    if (slots.length === 0) return true;
    if (this.#unacknowledgedResends > MAX_UNACKNOWLEDGED_RESENDS) return false;
    this.#unacknowledgedResends += 1;
    if (this.#unacknowledgedResends <= MAX_UNACKNOWLEDGED_RESENDS) return true;
    this.#line.notSent(slots);
    return false;
  }
}
