import { makePhonePicture } from './phone-picture.ts';

const PHONE_LOGO_WAIT_MS = 8000;

let handingOff: Promise<void> | null = null;

/** Noting that no copy can be made, the core sends the file itself and does not ask again. */
const makeLogo = async () => {
  const wanted = await coreAPI.themes.phoneLogoWanted();
  if (!wanted) return;
  const bytes = await makePhonePicture(wanted.bytes, 'logo').catch(() => null);
  await coreAPI.themes.phoneLogoStore({ key: wanted.key, bytes });
};

/** Makes the small card logo that phones are sent, if there is none yet. It never fails, and nobody waits longer than 8 s. */
export const handOffPhoneLogo = (): Promise<void> => {
  handingOff ??= Promise.race([
    makeLogo().catch(() => {}),
    new Promise<void>((resolve) => setTimeout(resolve, PHONE_LOGO_WAIT_MS)),
  ]).finally(() => {
    handingOff = null;
  });
  return handingOff;
};
