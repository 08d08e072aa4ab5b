import { layer } from './layer.ts';
import { turns } from './turns.ts';

/** Over the song's picture: the host's logo between songs, the music picture while a song without one plays. */
const picture = layer<HTMLImageElement>('logo-overlay');
const takeTurn = turns();

export const showLogo = async (path: string) => {
  const isLast = takeTurn();
  const address = await coreAPI.getFileURL(path);
  if (!isLast()) return;
  picture.src = address;
  picture.hidden = false;
};

export const hideLogo = () => {
  takeTurn();
  picture.hidden = true;
};

/** Shows the host's picture of this kind, unless something else was wanted meanwhile, and tells whether there is one. */
export const showHostPicture = async (kind: 'logo_image_file' | 'music_image_file'): Promise<boolean> => {
  const isLast = takeTurn();
  const path = (await coreAPI.getGeneralSettings())[kind];
  if (path && isLast()) await showLogo(path);
  return !!path;
};
