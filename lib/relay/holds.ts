import { pictureVersion } from '../themes/phone-pictures.ts';
import type { Picture, PictureSlot } from '../vendor/relay-host/index.ts';

const HOLDS_TIMEOUT_MS = 5000;

const PICTURE_PATHS: Readonly<Record<PictureSlot, string>> = {
  logo: '/logo',
  background: '/background',
  cardBackground: '/card-background',
};

/** Whether the relay shows this very picture to the game's phones, asked as a phone asks. Null when it cannot be told. */
export const holds = async (
  url: string,
  code: string,
  slot: PictureSlot,
  picture: Picture,
): Promise<boolean | null> => {
  const version = pictureVersion(picture.data);
  const address = `${url.replace(/\/+$/, '')}${PICTURE_PATHS[slot]}?code=${encodeURIComponent(code)}&v=${version}`;
  try {
    const response = await fetch(address, {
      headers: { 'If-None-Match': `"${version}"` },
      redirect: 'manual',
      signal: AbortSignal.timeout(HOLDS_TIMEOUT_MS),
    });
    await response.body?.cancel();
    if (response.status === 304) return true;
    if (response.status === 404) return false;
    // Without the version it is somebody else's answer, such as the sign-in page of a venue's Wi-Fi.
    return response.status === 200 && response.headers.get('etag') === `"${version}"` ? true : null;
  } catch {
    return null;
  }
};
