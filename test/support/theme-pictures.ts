/** Pictures as far as the core looks at them: their first bytes and the size they claim. */
const padded = (bytes: Buffer, length: number) =>
  Uint8Array.from(Buffer.concat([bytes], Math.max(length, bytes.length)));

export const pngOf = (width: number, height: number, length = 0): Uint8Array => {
  const bytes = Buffer.alloc(33);
  bytes.set([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0, 0, 13]);
  bytes.write('IHDR', 12);
  bytes.writeUInt32BE(width, 16);
  bytes.writeUInt32BE(height, 20);
  return padded(bytes, length);
};

export const jpegOf = (width: number, height: number): Uint8Array => {
  const bytes = Buffer.from([0xff, 0xd8, 0xff, 0xc0, 0, 11, 8, 0, 0, 0, 0, 1, 1, 0x11, 0, 0xff, 0xd9, 0, 0]);
  bytes.writeUInt16BE(height, 7);
  bytes.writeUInt16BE(width, 9);
  return Uint8Array.from(bytes);
};

/** Any size costs the same few bytes. */
export const webpClaiming = (width: number, height: number): Uint8Array => {
  const bytes = Buffer.alloc(30);
  bytes.write('RIFF0000WEBPVP8X');
  bytes.writeUIntLE(width - 1, 24, 3);
  bytes.writeUIntLE(height - 1, 27, 3);
  return Uint8Array.from(bytes);
};

export const webpOf = (content: string): Uint8Array => Uint8Array.from(Buffer.from(`RIFF0000WEBPVP8 ${content}`));
