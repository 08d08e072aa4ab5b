/** The pictures of a game on the relay. */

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
