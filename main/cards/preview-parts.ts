import type { AddressOf } from '../../lib/cards/html/data-urls.ts';

/** Of the files that are kept, so that only a theme's own pictures are named anew. */
const names = new WeakMap<Uint8Array, string>();

/** Made off the core's own thread. */
const nameOf = async (bytes: Uint8Array): Promise<string> => {
  const known = names.get(bytes);
  if (known) return known;
  const digest = await crypto.subtle.digest('SHA-256', bytes as Uint8Array<ArrayBuffer>);
  const name = new Uint8Array(digest).toHex();
  names.set(bytes, name);
  return name;
};

/**
 * For a preview that is made anew at every change: its page only names its fonts and pictures, megabytes that would hold up
 * everything else between the core and the console. Those that the console does not hold yet go beside it.
 */
export const setApart = (held: readonly string[]) => {
  const parts: Record<string, Uint8Array> = {};
  const addressOf: AddressOf = async (type, bytes) => {
    const name = await nameOf(bytes);
    if (!held.includes(name)) parts[name] = bytes;
    return `data:${type};base64,${name}`;
  };
  return { parts, addressOf };
};
