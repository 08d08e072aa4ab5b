import type { IncomingMessage } from 'node:http';
import { Refusal } from './refusal.ts';

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const parseJson = (text: string): Record<string, unknown> => {
  try {
    const value: unknown = JSON.parse(text || '{}');
    return isRecord(value) ? value : {};
  } catch {
    throw new Refusal(400, 'The request is not JSON.');
  }
};

const readText = async (request: IncomingMessage, maxBytes: number): Promise<string> => {
  const chunks: Buffer[] = [];
  let size = 0;
  // The connection has to stay open for the answer, also when the rest of the body is not wanted.
  for await (const chunk of request.iterator({ destroyOnReturn: false })) {
    size += chunk.length;
    if (size > maxBytes) {
      request.resume();
      throw new Refusal(413, 'The request is too large.', { headers: { Connection: 'close' } });
    }
    chunks.push(chunk);
  }
  return Buffer.concat(chunks).toString();
};

/** The JSON record that was sent; empty when the body is anything else. Refuses a longer body, and JSON that is broken. */
export const readJson = async (request: IncomingMessage, maxBytes: number): Promise<Record<string, unknown>> => {
  const text = await readText(request, maxBytes);
  return /^application\/json\b/i.test(request.headers['content-type'] ?? '') ? parseJson(text) : {};
};
