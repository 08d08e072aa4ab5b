import { randomBytes } from 'node:crypto';
import { constants, crc32, deflateSync } from 'node:zlib';

/** A PNG that hardly compresses: each colour of a pixel takes so many bits of the file. */
export const noisePng = (width: number, height: number, bits = 8): Buffer => {
  const chunk = (type: string, data: Buffer) => {
    const body = Buffer.concat([Buffer.from(type), data]);
    const frame = Buffer.alloc(8);
    frame.writeUInt32BE(data.length, 0);
    frame.writeUInt32BE(crc32(body), 4);
    return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)]);
  };
  const header = Buffer.from([0, 0, width >> 8, width & 255, 0, 0, height >> 8, height & 255, 8, 2, 0, 0, 0]);
  const line = () => Buffer.concat([Buffer.alloc(1), randomBytes(3 * width).map((byte) => byte >> (8 - bits))]);
  const signature = Buffer.from('\x89PNG\r\n\x1a\n', 'latin1');
  const lines = Buffer.concat(Array.from({ length: height }, line));
  const pixels = deflateSync(lines, { strategy: constants.Z_HUFFMAN_ONLY });
  return Buffer.concat([signature, chunk('IHDR', header), chunk('IDAT', pixels), chunk('IEND', Buffer.alloc(0))]);
};
