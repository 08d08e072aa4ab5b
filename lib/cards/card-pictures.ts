import { extname } from 'node:path';

/** The pictures that a card page can show, by the ending of their file. */
const CARD_IMAGE_TYPES: Partial<Record<string, string>> = {
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.svg': 'image/svg+xml',
  '.bmp': 'image/bmp',
};

export const cardImageType = (path: string): string | undefined => CARD_IMAGE_TYPES[extname(path).toLowerCase()];

/** The host's words for the pictures of a card. */
export const CARD_IMAGE_NAMES = {
  logo: 'Logo image',
  image2: 'Second image',
  freeSpace: 'Free space image',
  cardBg: 'Card background image',
} as const;
