/** The pictures of a game on the relay, and how a host tells which of them the relay has. */

export interface Picture {
  readonly contentType: string;
  readonly data: Uint8Array;
}

/** Each picture's place in the game's settings, how a host says "keep yours", and how the relay says that it has lost its own. */
export const PICTURES = [
  { slot: 'logo', keep: 'keepLogo', need: 'needLogo' },
  { slot: 'background', keep: 'keepBackground', need: 'needBackground' },
  { slot: 'cardBackground', keep: 'keepCardBackground', need: 'needCardBackground' },
] as const;

export type PictureSlot = (typeof PICTURES)[number]['slot'];
export type KeepFlag = (typeof PICTURES)[number]['keep'];
export type NeedFlag = (typeof PICTURES)[number]['need'];

/** The relay may hold this or that: the message that would have told went missing. Equals no picture, nor none. */
export const UNKNOWN = Symbol('unknown');

export type Held = Picture | null | typeof UNKNOWN;
export type BySlot<Value> = Record<PictureSlot, Value>;

export const bySlot = <Value>(value: (picture: (typeof PICTURES)[number]) => Value): BySlot<Value> =>
  Object.fromEntries(PICTURES.map((picture) => [picture.slot, value(picture)])) as BySlot<Value>;

/** The picture in a slot; null for anything that is none. */
export const pictureIn = (value: Picture | null | undefined): Picture | null =>
  typeof value?.contentType === 'string' && value.data?.byteLength > 0 ? value : null;

export const samePicture = (one: Held, other: Held): boolean => {
  if (one === other) return true;
  if (!one || !other || one === UNKNOWN || other === UNKNOWN || one.contentType !== other.contentType) return false;
  return one.data === other.data || Buffer.compare(one.data, other.data) === 0;
};
