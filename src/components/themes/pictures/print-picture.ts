import { type Attempt, bytesIn, decode, encode, isTransparent } from './draw-picture.ts';

const PAPER_PICTURE_MAX_BYTES = 3 * 1024 * 1024;
const PAPER_LONG_EDGES = [2000, 1600, 1200, 1000, 800];

const JPEG_ATTEMPTS: readonly Attempt[] = [
  { longEdge: 2000, type: 'image/jpeg', quality: 0.88 },
  { longEdge: 2000, type: 'image/jpeg', quality: 0.8 },
  { longEdge: 1600, type: 'image/jpeg', quality: 0.8 },
  { longEdge: 1200, type: 'image/jpeg', quality: 0.8 },
];

/** A PNG stays one while it fits, and always where it is see-through; a JPEG never becomes one. */
export const paperAttempts = (isPng: boolean, transparent: boolean): readonly Attempt[] => {
  if (!isPng) return JPEG_ATTEMPTS;
  const png = PAPER_LONG_EDGES.map((longEdge): Attempt => ({ longEdge, type: 'image/png' }));
  return transparent ? png : [...png.slice(0, 1), ...JPEG_ATTEMPTS];
};

const looksLikePng = (bytes: Uint8Array) =>
  bytes.length > 8 && [137, 80, 78, 71].every((byte, index) => bytes[index] === byte);

/** A picture for paper or for a theme file. `keepPng` treats any source as a PNG. Fails in the host's words. */
export const makePrintPicture = async (bytes: Uint8Array, keepPng = false): Promise<Uint8Array> => {
  const picture = await decode(bytes);
  try {
    const isPng = keepPng || looksLikePng(bytes);
    for (const attempt of paperAttempts(isPng, isPng && isTransparent(picture))) {
      const made = await encode(picture, attempt);
      if (made.size <= PAPER_PICTURE_MAX_BYTES) return await bytesIn(made);
    }
    throw new Error('That picture is too detailed to keep with a theme, even made smaller. Choose another.');
  } finally {
    picture.close();
  }
};
