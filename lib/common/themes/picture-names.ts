import type { ImageSlot } from '../../vendor/card-theme/index.ts';

/** A theme's pictures in the host's words. */
const PICTURE_NAMES: Readonly<Record<ImageSlot, string>> = {
  logo: 'logo',
  cardBg: 'card background picture',
  freeSpace: 'free-space picture',
  pageBg: 'phone background picture',
  panelBg: 'phone card panel picture',
  phoneLogo: 'phone logo',
};

export const pictureName = (slot: ImageSlot): string => PICTURE_NAMES[slot];

/** What a theme file names as left out, each once: a missing picture is called a picture, not its slot. */
export const inHostsWords = (problems: readonly string[]): string[] => [
  ...new Set(problems.map((problem) => PICTURE_NAMES[problem.replace(/ image$/, '') as ImageSlot] ?? problem)),
];
