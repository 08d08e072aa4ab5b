import { readFileSync, statSync } from 'node:fs';
import { sniffImage } from '../vendor/card-theme/index.ts';
import type { Picture } from '../vendor/relay-host/index.ts';

const MAX_LOGO_BYTES = 1024 * 1024;

/** No SVG: it can run scripts, and the relay serves every host's logo from one address. */
const LOGO_FILES = /\.(png|jpe?g|gif|webp)$/i;

const typeOf = (data: Buffer) => {
  const start = data.toString('latin1', 0, 12);
  if (start.startsWith('GIF8')) return 'image/gif';
  return start.startsWith('RIFF') && start.endsWith('WEBP') ? 'image/webp' : sniffImage(data);
};

/**
 * The logo file as phones can be shown it; null for one that is too large, of another kind or gone. An imported configuration
 * can name any file of this computer, so nothing leaves it that is not a picture.
 */
export const logoMeta = (filePath: string | null | undefined): Picture | null => {
  if (!filePath || !LOGO_FILES.test(filePath)) return null;
  try {
    const file = statSync(filePath);
    const data = file.isFile() && file.size <= MAX_LOGO_BYTES ? readFileSync(filePath) : null;
    const contentType = data && typeOf(data);
    return contentType ? { contentType, data } : null;
  } catch {
    return null;
  }
};
