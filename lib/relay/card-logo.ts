import { readFileSync, statSync } from 'node:fs';
import { extname } from 'node:path';
import type { Picture } from '../vendor/relay-host/index.ts';

const MAX_LOGO_BYTES = 1024 * 1024;

/** No SVG: it can run scripts, and the relay serves every host's logo from one address. */
const LOGO_TYPES: Readonly<Record<string, string>> = {
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
};

/** The logo file as phones can be shown it; null for one that is too large, of another kind or gone. */
export const logoMeta = (filePath: string | null | undefined): Picture | null => {
  const contentType = LOGO_TYPES[extname(filePath ?? '').toLowerCase()];
  if (!filePath || !contentType) return null;
  try {
    const file = statSync(filePath);
    return file.isFile() && file.size <= MAX_LOGO_BYTES ? { contentType, data: readFileSync(filePath) } : null;
  } catch {
    return null;
  }
};
