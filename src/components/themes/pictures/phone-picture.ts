import { bytesIn, decode, encode } from './draw-picture.ts';

const KIB = 1024;

interface Budget {
  /** The size aimed for. */
  readonly targetBytes: number;
  /** The most that the last attempt may come to. */
  readonly maxBytes: number;
  readonly attempts: readonly (readonly [longEdge: number, quality: number])[];
}

/** Every phone downloads these pictures over the venue's Wi-Fi, and the relay holds them for the whole game. */
const PHONE_PICTURE_BUDGETS = {
  background: {
    targetBytes: 200 * KIB,
    maxBytes: 300 * KIB,
    attempts: [
      [1280, 0.75],
      [1280, 0.65],
      [1024, 0.65],
      [1024, 0.55],
      [800, 0.5],
    ],
  },
  panel: {
    targetBytes: 120 * KIB,
    maxBytes: 200 * KIB,
    attempts: [
      [800, 0.75],
      [800, 0.65],
      [640, 0.6],
      [640, 0.5],
      [480, 0.5],
    ],
  },
  logo: {
    targetBytes: 60 * KIB,
    maxBytes: 150 * KIB,
    attempts: [
      [512, 0.85],
      [512, 0.7],
      [384, 0.7],
      [256, 0.7],
    ],
  },
} satisfies Readonly<Record<string, Budget>>;

export type PhonePictureUse = keyof typeof PHONE_PICTURE_BUDGETS;

/** What each phone picture of a theme is made for. */
export const PHONE_PICTURE_ROLE = { page: 'background', card: 'panel', logo: 'logo' } as const;

/** A picture as phones are sent it: a small WebP. Fails in the host's words. */
export const makePhonePicture = async (bytes: Uint8Array, use: PhonePictureUse): Promise<Uint8Array> => {
  const { targetBytes, maxBytes, attempts }: Budget = PHONE_PICTURE_BUDGETS[use];
  const picture = await decode(bytes);
  try {
    let made: Blob | undefined;
    for (const [longEdge, quality] of attempts) {
      made = await encode(picture, { longEdge, type: 'image/webp', quality });
      if (made.size <= targetBytes) break;
    }
    if (!made || made.size > maxBytes) {
      throw new Error('That picture is too detailed to send to phones, even made smaller. Choose another.');
    }
    return await bytesIn(made);
  } finally {
    picture.close();
  }
};
