/** Pictures as pages send them. Their size and header are looked at; nothing here decodes one. */
import { imageDimensions, MAX_IMAGE_BYTES, sniffImage, type ThemeImage } from '../vendor/card-theme/index.ts';
import { isWebp, MAX_PICTURE_BYTES } from './phone-pictures.ts';
import { webpSize } from './webp-size.ts';

/** The longer side of a picture, which a page has made small before it comes here. */
export const PAPER_MAX_EDGE = 2000;

const viewOf = (bytes: unknown, most: number): Uint8Array | null => {
  if (!(ArrayBuffer.isView(bytes) || bytes instanceof ArrayBuffer)) return null;
  if (bytes.byteLength < 1 || bytes.byteLength > most) return null;
  return ArrayBuffer.isView(bytes)
    ? new Uint8Array(bytes.buffer, bytes.byteOffset, bytes.byteLength)
    : new Uint8Array(bytes);
};

/** A copy of a picture that may be kept for paper, with its type; null for anything else. */
export const paperPictureFrom = (bytes: unknown): ThemeImage | null => {
  const view = viewOf(bytes, MAX_IMAGE_BYTES);
  const mime = sniffImage(view);
  const size = mime && imageDimensions(view);
  if (!view || !mime || !size) return null;
  const fits = Math.min(size.width, size.height) >= 1 && Math.max(size.width, size.height) <= PAPER_MAX_EDGE;
  return fits ? { mime, data: view.slice() } : null;
};

/** A copy of a picture that may be kept for phones; null for anything else. */
export const webpFrom = (bytes: unknown): Uint8Array | null => {
  const view = viewOf(bytes, MAX_PICTURE_BYTES);
  if (!isWebp(view)) return null;
  // A configuration brings them as they are: a few kilobytes may claim to be a picture that no phone could hold.
  const size = webpSize(view);
  return size && Math.max(size.width, size.height) > PAPER_MAX_EDGE ? null : view.slice();
};
