import { createHash } from 'node:crypto';
import { imageSizeAllowed, MAX_IMAGE_BYTES, sniffImage } from '../vendor/card-theme/index.ts';

/** The largest picture kept for phones, here and on the relay. The page that makes them stays far below. */
export const MAX_PICTURE_BYTES = 512 * 1024;

/** The phone pictures by role: the theme's slot each is stored in, and the field of the relay's game record it travels in. */
export const PICTURES = [
  { role: 'page', slot: 'pageBg', metaField: 'background' },
  { role: 'card', slot: 'panelBg', metaField: 'cardBackground' },
  { role: 'logo', slot: 'phoneLogo', metaField: 'logo' },
] as const;

export type PictureRole = (typeof PICTURES)[number]['role'];
export type ByRole<Value> = Record<PictureRole, Value>;

export const byRole = <Value>(value: (picture: (typeof PICTURES)[number]) => Value): ByRole<Value> =>
  Object.fromEntries(PICTURES.map((picture) => [picture.role, value(picture)])) as ByRole<Value>;

/** Names a picture by its exact bytes. Relay and phones compute the same name, so it must not change. */
export const pictureVersion = (bytes: Uint8Array): string => createHash('sha1').update(bytes).digest('base64url');

const reads = (bytes: Uint8Array, from: number, word: string) =>
  String.fromCharCode(...bytes.subarray(from, from + 4)) === word;

export const isWebp = (bytes: Uint8Array | null | undefined): bytes is Uint8Array =>
  !!bytes &&
  bytes.length > 12 &&
  bytes.length <= MAX_PICTURE_BYTES &&
  reads(bytes, 0, 'RIFF') &&
  reads(bytes, 8, 'WEBP');

/** The type of a paper or theme-file picture that a page may be handed to decode; null for any other bytes. */
export const storedPictureType = (bytes: Uint8Array | null | undefined) =>
  bytes && bytes.length <= MAX_IMAGE_BYTES && imageSizeAllowed(bytes) ? sniffImage(bytes) : null;
