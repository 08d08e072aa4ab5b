import type { GameMeta, SentMeta } from './messages.ts';
import { type BySlot, bySlot, type Held, PICTURES, type PictureSlot, pictureIn, samePicture } from './pictures.ts';

/** With room for the rest below the 2 MB that the relay takes at once, also where each byte travels as 1.33. */
const PICTURE_BYTES_PER_FRAME = 1536 * 1024;

/** The settings without a word on pictures. */
const withoutPictures = (meta: GameMeta): SentMeta => {
  const plain: Record<string, unknown> = { ...meta };
  for (const { slot, keep } of PICTURES) {
    delete plain[slot];
    delete plain[keep];
  }
  return plain;
};

/**
 * The settings as they go to a relay that will hold `expected` when they arrive. A picture travels only when the relay does not
 * have it. What finds no room goes with the next message, and one that was refused does not go again.
 */
export const outgoing = (
  meta: GameMeta,
  expected: BySlot<Held>,
  refused: BySlot<Held>,
  slots: readonly PictureSlot[] = PICTURES.map(({ slot }) => slot),
): SentMeta => {
  const sent = withoutPictures(meta);
  let room = Number.POSITIVE_INFINITY;
  for (const { slot, keep } of PICTURES) {
    const picture = pictureIn(meta[slot]);
    if (!picture || !slots.includes(slot) || samePicture(picture, refused[slot])) continue;
    const bytes = picture.data.byteLength;
    if (samePicture(picture, expected[slot])) sent[keep] = true;
    else if (bytes <= room) {
      sent[slot] = picture;
      room = Math.min(room, PICTURE_BYTES_PER_FRAME) - bytes;
    }
  }
  return sent;
};

/** The settings for a relay that may have lost pictures: it asks for those. */
export const reclaiming = (meta: GameMeta): SentMeta => {
  const sent = withoutPictures(meta);
  for (const { slot, keep } of PICTURES) if (pictureIn(meta[slot])) sent[keep] = true;
  return sent;
};

/** What the relay holds once it has taken `sent`, when it held `before`. */
export const holdingAfter = (sent: SentMeta, before: BySlot<Held>): BySlot<Held> =>
  bySlot(({ slot, keep }) => sent[slot] ?? (sent[keep] ? before[slot] : null));

export const pictureBytes = (sent: SentMeta): number =>
  PICTURES.reduce((bytes, { slot }) => bytes + (sent[slot]?.data.byteLength ?? 0), 0);
