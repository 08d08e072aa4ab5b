/** The largest picture a theme may hold, and the largest file that carries a theme with six of them. */
export const MAX_IMAGE_BYTES = 3 * 1024 * 1024;
export const MAX_THEME_FILE_BYTES = 26 * 1024 * 1024;

const MAX_IMAGE_SIDE = 12_000;
const MAX_IMAGE_PIXELS = 40_000_000;
const PNG_SIGNATURE = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a];
const JPEG_SIGNATURE = [0xff, 0xd8, 0xff];

const beginsWith = (bytes: Uint8Array, signature: readonly number[]) => signature.every((byte, i) => bytes[i] === byte);

/** A picture's type by its own first bytes; neither a file name nor a stated type is believed. */
export const sniffImage = (bytes: Uint8Array | null | undefined): 'image/png' | 'image/jpeg' | null => {
  if (!bytes || bytes.length < 12) return null;
  if (beginsWith(bytes, PNG_SIGNATURE)) return 'image/png';
  return beginsWith(bytes, JPEG_SIGNATURE) ? 'image/jpeg' : null;
};

export interface Size {
  width: number;
  height: number;
}

const pngSize = (bytes: Uint8Array): Size | null => {
  if (bytes.length < 24 || String.fromCharCode(...bytes.subarray(12, 16)) !== 'IHDR') return null;
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  return { width: view.getUint32(16), height: view.getUint32(20) };
};

/** Steps over the segments by their lengths up to the frame header, which alone holds the size. */
const jpegSize = (bytes: Uint8Array): Size | null => {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  let at = 2;
  while (at + 9 < bytes.length) {
    if (bytes[at] !== 0xff) return null;
    const marker = bytes[at + 1] ?? 0;
    if (marker === 0xff) at += 1;
    else if (marker === 0xd8 || marker === 0x01 || (marker >= 0xd0 && marker <= 0xd7)) at += 2;
    else {
      if (marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker)) {
        return { width: view.getUint16(at + 7), height: view.getUint16(at + 5) };
      }
      const length = view.getUint16(at + 2);
      if (length < 2) return null;
      at += 2 + length;
    }
  }
  return null;
};

/** The size a picture's header declares; the picture is not decoded. */
export const imageDimensions = (bytes: Uint8Array | null | undefined): Size | null => {
  const type = sniffImage(bytes);
  if (!bytes || !type) return null;
  return type === 'image/png' ? pngSize(bytes) : jpegSize(bytes);
};

/** Decoding allocates the whole bitmap, so a few kilobytes that declare a huge one are turned away first. */
export const sizeAllowed = ({ width, height }: Size): boolean =>
  Math.min(width, height) > 0 && Math.max(width, height) <= MAX_IMAGE_SIDE && width * height <= MAX_IMAGE_PIXELS;

export const imageSizeAllowed = (bytes: Uint8Array | null | undefined): boolean => {
  const size = imageDimensions(bytes);
  return size !== null && sizeAllowed(size);
};
