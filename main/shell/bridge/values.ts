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
  if (Array.isArray(value)) {
    const items = Array.from(value, (item) => packValue(item, setAside));
    // Ten thousand songs name their fields once: the browser takes long over every megabyte.
    const keys = items.length > 1 && items[0] !== null && typeof items[0] === 'object' ? Object.keys(items[0]) : [];
    const alike = (item: unknown): item is Record<string, unknown> => {
      if (item === null || typeof item !== 'object' || Array.isArray(item)) return false;
      const own = Object.keys(item);
      return own.length === keys.length && own.every((key, index) => key === keys[index]);
    };
    if (keys.length === 0 || !items.every(alike)) return items;
    return { $: 'table', keys, rows: items.map((item) => keys.map((key) => item[key])) };
  }
  // What is plain already goes as it stands.
  let packed = value as Record<string, unknown>;
  for (const [key, item] of Object.entries(value)) {
    const sent = packValue(item, setAside);
    if (sent === item) continue;
    if (packed === value) packed = { ...value };
    packed[key] = sent;
  }
  return '$' in packed ? { $: 'record', of: packed } : packed;
}

/** Makes the value anew out of a parsed message, which is used up by it. */
export function unpackValue(value: unknown, fetchBytes: (from: string | number) => Uint8Array): unknown {
  if (value === null || typeof value !== 'object') return value;
  const packed = value as Record<string, unknown>;
  if (packed.$ === 'undefined') return undefined;
  if (packed.$ === 'number') return Number(packed.of);
  if (packed.$ === 'date') return new Date(unpackValue(packed.of, fetchBytes) as number);
  if (packed.$ === 'bytes') return fetchBytes(packed.of as string | number);
  if (packed.$ === 'table') {
    const { keys, rows } = packed as unknown as { keys: string[]; rows: unknown[][] };
    return rows.map((row) => unpackValue(Object.fromEntries(keys.map((key, index) => [key, row[index]])), fetchBytes));
  }
  const record = (packed.$ === 'record' ? packed.of : packed) as Record<string, unknown>;
  for (const key of Object.keys(record)) record[key] = unpackValue(record[key], fetchBytes);
  return record;
}
