/** A list whose items are made one after another, so that the whole of it is never in memory. */
export class LazyList {
  readonly items: () => Iterable<unknown>;

  constructor(items: () => Iterable<unknown>) {
    this.items = items;
  }
}

/** A record that holds lazy lists, at any depth. */
export class LazyRecord {
  readonly fields: Readonly<Record<string, unknown>>;

  constructor(fields: Readonly<Record<string, unknown>>) {
    this.fields = fields;
  }
}

const PIECE_CHARACTERS = 64 * 1024;

const newLine = (depth: number) => `\n${'  '.repeat(depth)}`;

function* enclosed(
  [open, close]: string,
  depth: number,
  items: Iterable<readonly [label: string, value: unknown]>,
): Generator<string> {
  let opened = false;
  for (const [label, value] of items) {
    yield `${opened ? ',' : open}${newLine(depth + 1)}${label}`;
    yield* parts(value, depth + 1);
    opened = true;
  }
  yield opened ? `${newLine(depth)}${close}` : `${open}${close}`;
}

function* itemsOf(list: LazyList): Generator<readonly [string, unknown]> {
  for (const item of list.items()) yield ['', item];
}

function* parts(value: unknown, depth: number): Generator<string> {
  if (value instanceof LazyList) yield* enclosed('[]', depth, itemsOf(value));
  else if (value instanceof LazyRecord) {
    const fields = Object.entries(value.fields).map(([key, field]) => [`${JSON.stringify(key)}: `, field] as const);
    yield* enclosed('{}', depth, fields);
  } else yield JSON.stringify(value, null, 2).replaceAll('\n', newLine(depth));
}

/** The text that `JSON.stringify(record, null, 2)` gives, in pieces of some size and with lists made on the way. */
export function* jsonPieces(record: Readonly<Record<string, unknown>>): Generator<string> {
  let piece = '';
  for (const part of parts(new LazyRecord(record), 0)) {
    piece += part;
    if (piece.length < PIECE_CHARACTERS) continue;
    yield piece;
    piece = '';
  }
  if (piece) yield piece;
}
