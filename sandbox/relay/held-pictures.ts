/** The pictures that the relay holds for one game. */
import { pictureVersion } from '../../lib/themes/phone-pictures.ts';
import type { SentMeta } from '../../lib/vendor/relay-host/messages.ts';
import { type NeedFlag, PICTURES, type Picture, type PictureSlot } from '../../lib/vendor/relay-host/pictures.ts';

const LARGEST = 1024 * 1024;
const TYPES = new Set(['image/png', 'image/jpeg', 'image/gif', 'image/webp']);

export interface HeldPicture extends Picture {
  version: string;
}

export type HeldPictures = Map<PictureSlot, HeldPicture>;

const takes = ({ contentType, data }: Picture) => TYPES.has(contentType) && data.length > 0 && data.length <= LARGEST;

/** Takes in the pictures of new settings. Answers with those refused, and those that the host believes to be here. */
export const takePictures = (held: HeldPictures, meta: SentMeta) => {
  const refused: PictureSlot[] = [];
  const needed: Partial<Record<NeedFlag, true>> = {};
  for (const { slot, keep, need } of PICTURES) {
    const picture = meta[slot];
    if (picture && takes(picture)) held.set(slot, { ...picture, version: pictureVersion(picture.data) });
    else if (picture || !meta[keep]) held.delete(slot);
    else if (!held.has(slot)) needed[need] = true;
    if (picture && !held.has(slot)) refused.push(slot);
  }
  return { ...(refused.length && { refused }), ...needed };
};

/** What the host has to send again after it was away. Unlike new settings, this takes no picture away. */
export const missingPictures = (held: HeldPictures, meta: SentMeta) => {
  const needed: Partial<Record<NeedFlag, true>> = {};
  for (const { slot, keep, need } of PICTURES) if (meta[keep] && !held.has(slot)) needed[need] = true;
  return needed;
};
