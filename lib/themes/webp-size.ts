import { imageDimensions, imageSizeAllowed, type Size, sizeAllowed } from '../vendor/card-theme/index.ts';

const reads = (bytes: Uint8Array, from: number, word: string) =>
  String.fromCharCode(...bytes.subarray(from, from + word.length)) === word;

/** The size that a WebP's header declares, in any of its three forms. */
export const webpSize = (bytes: Uint8Array): Size | null => {
  if (bytes.length < 30 || !reads(bytes, 0, 'RIFF') || !reads(bytes, 8, 'WEBP')) return null;
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const low = (at: number) => view.getUint16(at, true);
  if (reads(bytes, 12, 'VP8X')) {
    return {
      width: 1 + low(24) + ((bytes[26] ?? 0) << 16),
      height: 1 + low(27) + ((bytes[29] ?? 0) << 16),
    };
  }
  if (reads(bytes, 12, 'VP8L') && bytes[20] === 0x2f) {
    const sides = view.getUint32(21, true);
    return { width: 1 + (sides & 0x3fff), height: 1 + ((sides >>> 14) & 0x3fff) };
  }
  return reads(bytes, 12, 'VP8 ') && reads(bytes, 23, '\x9d\x01\x2a')
    ? { width: low(26) & 0x3fff, height: low(28) & 0x3fff }
    : null;
};

/**
 * Whether a page may decode the picture: a few kilobytes can claim to be one of gigabytes, and the page that decodes it is
 * the one that plays the show. Null for what is no PNG, JPEG or WebP.
 */
export const mayBeDecoded = (bytes: Uint8Array): boolean | null => {
  if (imageDimensions(bytes)) return imageSizeAllowed(bytes);
  const size = webpSize(bytes);
  return size && sizeAllowed(size);
};
