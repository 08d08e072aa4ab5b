/**
 * How values cross between a page and the core: as JSON, in which a record with the key `$` stands for what JSON cannot say.
 * Pages run these two functions from their source text, so they use nothing but themselves and the language.
 */

/** `setAside` keeps a byte array to be sent apart and answers what stands for it. */
export function packValue(value: unknown, setAside: (bytes: Uint8Array) => string | number): unknown {
  if (value === undefined) return { $: 'undefined' };
  if (typeof value === 'number' && !Number.isFinite(value)) return { $: 'number', of: String(value) };
  if (typeof value === 'function' || typeof value === 'symbol') {
    throw new TypeError(`A ${typeof value} cannot be sent between a page and the core`);
  }
  if (value === null || typeof value !== 'object') return value;
  if (value instanceof Date) return { $: 'date', of: packValue(value.getTime(), setAside) };
  if (value instanceof Uint8Array) return { $: 'bytes', of: setAside(value) };
  if (Array.isArray(value)) return Array.from(value, (item) => packValue(item, setAside));
  const record = Object.fromEntries(Object.entries(value).map(([key, item]) => [key, packValue(item, setAside)]));
  return '$' in record ? { $: 'record', of: record } : record;
}

/** Makes the value anew out of a parsed message, which is used up by it. */
export function unpackValue(value: unknown, fetchBytes: (from: string | number) => Uint8Array): unknown {
  if (value === null || typeof value !== 'object') return value;
  const packed = value as Record<string, unknown>;
  if (packed.$ === 'undefined') return undefined;
  if (packed.$ === 'number') return Number(packed.of);
  if (packed.$ === 'date') return new Date(unpackValue(packed.of, fetchBytes) as number);
  if (packed.$ === 'bytes') return fetchBytes(packed.of as string | number);
  const record = (packed.$ === 'record' ? packed.of : packed) as Record<string, unknown>;
  for (const key of Object.keys(record)) record[key] = unpackValue(record[key], fetchBytes);
  return record;
}
