/** The whole body of an answer that was not expected to be longer than `most` bytes, and is given up when it is. */
export const readCapped = async (response: Response, most: number): Promise<Buffer> => {
  const parts: Uint8Array[] = [];
  let size = 0;
  for await (const part of response.body ?? []) {
    size += part.byteLength;
    if (size > most) throw new AnswerTooLong();
    parts.push(part);
  }
  return Buffer.concat(parts, size);
};

export class AnswerTooLong extends Error {
  constructor() {
    super('The server sent more than this app will read.');
  }
}
