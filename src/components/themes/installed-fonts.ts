import { useEffect, useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';

const SAMPLE = 'mmmmmmmmmmlli1WQ@0';
const GENERIC = ['monospace', 'serif', 'sans-serif'];

/** Some installed fonts can't be drawn by a page, nor therefore be printed: their text comes out as wide as without them. */
const drawable = (families: readonly string[]): string[] => {
  const surface = new OffscreenCanvas(1, 1).getContext('2d');
  if (!surface) return [...families];
  const width = (font: string) => {
    surface.font = `72px ${font}`;
    return surface.measureText(SAMPLE).width;
  };
  const plain = GENERIC.map((generic) => [generic, width(generic)] as const);
  return families.filter((family) =>
    plain.some(([generic, without]) => width(`${JSON.stringify(family)}, ${generic}`) !== without),
  );
};

let fonts: Promise<string[]> | null = null;

/** Read once a page; a reading that failed is tried again by the next editor. */
const installedFonts = () => {
  fonts ??= coreAPI.themes.listFonts().then((answer) => {
    if (!answer.success) throw new Error(answer.message || 'The installed fonts could not be listed.');
    return drawable(answer.families);
  });
  fonts.catch((error) => {
    console.error('Card themes:', errorMessage(error));
    fonts = null;
  });
  return fonts;
};

/** The families a card can be printed in; null while they are read. */
export const useInstalledFonts = (): readonly string[] | null => {
  const [families, setFamilies] = useState<readonly string[] | null>(null);
  useEffect(() => {
    let there = true;
    installedFonts().then(
      (read) => there && setFamilies(read),
      () => there && setFamilies([]),
    );
    return () => {
      there = false;
    };
  }, []);
  return families;
};
