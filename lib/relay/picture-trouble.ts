/** Which pictures of a game its phones are not being shown, and why. */
import type { PictureProblem } from '../common/relay/host-status.ts';
import type { GameMeta, Picture, PictureSlot } from '../vendor/relay-host/index.ts';

/** A refusal that comes late can be about a picture that was handed over this long ago. */
const REFUSAL_REACH_MS = 300_000;
const SENT_KEPT = 8;

/** In the order in which they are named to the host, with the words for it. */
const NAMES = { logo: 'logo', background: 'background picture', cardBackground: 'card panel picture' } as const;
export const SLOTS = Object.keys(NAMES) as PictureSlot[];

/** By their bytes alone: the same picture under another type is the same to a phone. */
export const samePicture = (one: Picture | null | undefined, other: Picture | null | undefined): boolean => {
  const [a, b] = [one?.data, other?.data];
  return a && b ? Buffer.compare(a, b) === 0 : !a && !b;
};

/** Whether phones are shown the same with either settings. */
export const sameRelayPictures = (one: GameMeta, other: GameMeta): boolean =>
  SLOTS.every((slot) => samePicture(one[slot], other[slot]));

interface Slot {
  /** Said to be refused. */
  refused?: Picture;
  /** When the relay said so; undefined for a refusal that is only remembered. */
  refusedAt?: number;
  /** Not yet seen on the relay. */
  notSent?: Picture;
  /** In this game. A picture chosen again is dropped without a word from the relay, and is said to be refused here. */
  everRefused: Picture[];
  /** The pictures last handed over, oldest first. */
  sent: { picture: Picture; at: number }[];
}

const emptySlots = () =>
  Object.fromEntries(SLOTS.map((slot) => [slot, { everRefused: [], sent: [] }])) as unknown as Record<
    PictureSlot,
    Slot
  >;

const remember = (slot: Slot, picture: Picture) => {
  if (!slot.everRefused.some((known) => samePicture(known, picture))) slot.everRefused.push(picture);
};

/** What was handed over shortly before `time`, but for the picture itself. */
const sentBefore = (slot: Slot, picture: Picture | undefined, time: number) =>
  slot.sent
    .filter(({ at, picture: sent }) => at <= time && at >= time - REFUSAL_REACH_MS && !samePicture(sent, picture))
    .map(({ picture: sent }) => sent);

export class PictureTrouble {
  #slots = emptySlots();
  /** The host has asked for the pictures to be sent again, which has not been answered yet. */
  #trying = false;
  readonly #now: () => number;

  constructor(now: () => number = Date.now) {
    this.#now = now;
  }

  /** The relay refused pictures of these settings, or the connection could not carry them. */
  report(kind: 'refused' | 'not-sent', slots: readonly PictureSlot[], meta: GameMeta) {
    for (const name of SLOTS.filter((slot) => slots.includes(slot))) {
      const slot = this.#slots[name];
      const picture = meta[name];
      if (kind === 'refused') {
        const about = picture ?? sentBefore(slot, undefined, this.#now()).at(-1);
        if (about) remember(slot, about);
        if (!picture) continue;
        slot.refused = picture;
        slot.refusedAt = this.#now();
        slot.notSent = undefined;
      } else if (picture && !slot.refused) slot.notSent = picture;
    }
  }

  /** These settings are being handed to the relay. */
  changed(meta: GameMeta) {
    for (const name of SLOTS) {
      const slot = this.#slots[name];
      const picture = meta[name] ?? undefined;
      if (picture) {
        const others = slot.sent.filter(({ picture: sent }) => !samePicture(sent, picture));
        slot.sent = [...others, { picture, at: this.#now() }].slice(-SENT_KEPT);
      }
      const refused = picture && slot.everRefused.some((known) => samePicture(known, picture)) ? picture : undefined;
      if (!refused || !samePicture(slot.refused, refused)) slot.refusedAt = undefined;
      slot.refused = refused;
      slot.notSent &&= refused ? undefined : picture;
    }
    this.#settleTrying();
  }

  /** The relay has been seen to hold this picture, which was missing. */
  arrived(name: PictureSlot, picture: Picture) {
    const slot = this.#slots[name];
    if (slot.notSent && samePicture(slot.notSent, picture)) slot.notSent = undefined;
    this.#settleTrying();
  }

  /** The relay has been seen to hold a picture that it was said to refuse: the refusal was about one before it. */
  accepted(name: PictureSlot, picture: Picture) {
    const slot = this.#slots[name];
    if (!slot.refused || !samePicture(slot.refused, picture)) return;
    const { refusedAt } = slot;
    slot.refused = undefined;
    slot.refusedAt = undefined;
    slot.everRefused = slot.everRefused.filter((known) => !samePicture(known, picture));
    if (refusedAt !== undefined) for (const earlier of sentBefore(slot, picture, refusedAt)) remember(slot, earlier);
  }

  waiting() {
    return this.#said('notSent');
  }

  refusedNow() {
    return this.#said('refused');
  }

  set trying(trying: boolean) {
    this.#trying = trying;
    this.#settleTrying();
  }

  clear() {
    this.#slots = emptySlots();
    this.#trying = false;
  }

  problem(): PictureProblem | null {
    const names = (said: [PictureSlot, Picture][]) => said.map(([slot]) => NAMES[slot]);
    const [refused, notSent] = [names(this.refusedNow()), names(this.waiting())];
    return refused.length + notSent.length ? { refused, notSent, trying: this.#trying } : null;
  }

  #said(why: 'refused' | 'notSent') {
    return SLOTS.flatMap((name): [PictureSlot, Picture][] => {
      const picture = this.#slots[name][why];
      return picture ? [[name, picture]] : [];
    });
  }

  #settleTrying() {
    this.#trying &&= this.waiting().length > 0;
  }
}
