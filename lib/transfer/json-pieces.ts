/** A list whose items are made one after another, so that the whole of it is never in memory. */
export class LazyList {
  readonly items: () => Iterable<unknown>;

  constructor(items: () => Iterable<unknown>) {
    this.items = items;
  }
}

const PIECE_CHARACTERS = 64 * 1024;

const indented = (value: unknown, depth: number) =>
  JSON.stringify(value, null, 2).replaceAll('\n', `\n${'  '.repeat(depth)}`);

function* parts(record: Readonly<Record<string, unknown>>): Generator<string> {
  let before = '{\n';
  for (const [key, value] of Object.entries(record)) {
    yield `${before}  ${JSON.stringify(key)}: `;
    before = ',\n';
    if (!(value instanceof LazyList)) {
      yield indented(value, 1);
      continue;
    }
    let opened = false;
    for (const item of value.items()) {
      yield `${opened ? ',' : '['}\n    ${indented(item, 2)}`;
      opened = true;
    }
    yield opened ? '\n  ]' : '[]';
  }
  yield before === '{\n' ? '{}' : '\n}';
}

/** The text that `JSON.stringify(record, null, 2)` gives, in pieces of some size and with lists made on the way. */
export function* jsonPieces(record: Readonly<Record<string, unknown>>): Generator<string> {
  let piece = '';
  for (const part of parts(record)) {
    piece += part;
    if (piece.length < PIECE_CHARACTERS) continue;
    yield piece;
    piece = '';
  }
  if (piece) yield piece;
}
