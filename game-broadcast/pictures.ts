interface Size {
  width: number;
  height: number;
}

/** Where a picture lies in a box that it fills ("cover") or fits into ("contain"); null when either has no size. */
export const fitPictureBox = (
  picture: Size,
  box: Size,
  mode: 'cover' | 'contain',
): ({ x: number; y: number } & Size) | null => {
  if (!(Math.min(picture.width, picture.height, box.width, box.height) > 0)) return null;
  const [across, down] = [box.width / picture.width, box.height / picture.height];
  const scale = mode === 'contain' ? Math.min(across, down) : Math.max(across, down);
  const [width, height] = [picture.width * scale, picture.height * scale];
  return { x: (box.width - width) / 2, y: (box.height - height) / 2, width, height };
};

/** Null for none, and for one that cannot be shown. */
export const loadPicture = async (address: string | null | undefined): Promise<HTMLImageElement | null> => {
  if (!address) return null;
  const picture = new Image();
  picture.src = address;
  return picture.decode().then(
    () => picture,
    () => null,
  );
};
