/** Pictures are drawn again on the page: the core decodes none, and nothing else of a file survives the drawing. */
export const UNREADABLE = 'That file is not a picture this app can read. Choose a PNG or JPEG.';

export interface Attempt {
  readonly longEdge: number;
  readonly type: 'image/webp' | 'image/png' | 'image/jpeg';
  readonly quality?: number;
}

/** The size a picture is drawn at; it is never enlarged. */
export const fitLongEdge = (width: number, height: number, longEdge: number) => {
  const scale = Math.min(1, longEdge / Math.max(width, height));
  return { width: Math.max(1, Math.round(width * scale)), height: Math.max(1, Math.round(height * scale)) };
};

export const decode = async (bytes: Uint8Array): Promise<ImageBitmap> => {
  try {
    return await createImageBitmap(new Blob([bytes as BlobPart]));
  } catch (error) {
    throw new Error(UNREADABLE, { cause: error });
  }
};

const surfaceFor = (picture: ImageBitmap, longEdge: number) => {
  const { width, height } = fitLongEdge(picture.width, picture.height, longEdge);
  const canvas = new OffscreenCanvas(width, height);
  const surface = canvas.getContext('2d');
  if (!surface) throw new Error('The picture could not be prepared.');
  surface.imageSmoothingQuality = 'high';
  surface.drawImage(picture, 0, 0, width, height);
  return { canvas, surface };
};

/** One try at a size and a quality. */
export const encode = async (picture: ImageBitmap, { longEdge, type, quality }: Attempt): Promise<Blob> => {
  const { canvas, surface } = surfaceFor(picture, longEdge);
  if (type === 'image/jpeg') {
    // A JPEG has no see-through parts: they print white, not black.
    surface.globalCompositeOperation = 'destination-over';
    surface.fillStyle = '#fff';
    surface.fillRect(0, 0, canvas.width, canvas.height);
  }
  const made = await canvas.convertToBlob({ type, ...(quality !== undefined && { quality }) });
  if (made.type !== type) throw new Error('The picture could not be prepared.');
  return made;
};

/** A small copy tells as much, and its pixels are quickly read. */
export const isTransparent = (picture: ImageBitmap): boolean => {
  const { canvas, surface } = surfaceFor(picture, 512);
  const { data } = surface.getImageData(0, 0, canvas.width, canvas.height);
  for (let alpha = 3; alpha < data.length; alpha += 4) if ((data[alpha] ?? 255) < 250) return true;
  return false;
};

export const bytesIn = async (made: Blob) => new Uint8Array(await made.arrayBuffer());
