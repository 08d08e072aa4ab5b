import { constants, inflateSync } from 'node:zlib';
import { type PrintedItem, type TextProblem, textProblems } from './printed-text.ts';

/** No range of a map is followed further than this, whatever a damaged file claims. */
const MOST_OF_A_RANGE = 65_536;

const addAll = (text: string, into: Set<string>) => {
  for (const character of text) into.add(character);
};

/** UTF-16 in hexadecimal, as character maps write it; not whole units, no text. */
const utf16beHex = (hex: string): string => {
  const digits = hex.replace(/\s+/g, '');
  if (digits.length % 4) return '';
  return Buffer.from(digits, 'hex').swap16().toString('utf16le');
};

const addRange = (low: string, high: string, destination: string, into: Set<string>) => {
  const first = destination.replace(/\s+/g, '');
  const kept = first.slice(0, -4);
  const start = Number.parseInt(first.slice(-4), 16);
  const count = Math.min(Number.parseInt(high, 16) - Number.parseInt(low, 16) + 1, MOST_OF_A_RANGE);
  for (let step = 0; step < count && start + step <= 0xffff; step += 1) {
    addAll(utf16beHex(kept + (start + step).toString(16).padStart(4, '0')), into);
  }
};

/** Adds the characters that a font's map gives its glyphs. */
export const charsFromCMap = (map: string, into: Set<string>): Set<string> => {
  for (const [, block = ''] of map.matchAll(/beginbfchar(.*?)endbfchar/gs)) {
    for (const [, destination = ''] of block.matchAll(/<[\da-f\s]+>\s*<([\da-f\s]*)>/gi)) {
      addAll(utf16beHex(destination), into);
    }
  }
  for (const [, block = ''] of map.matchAll(/beginbfrange(.*?)endbfrange/gs)) {
    const entries = block.matchAll(/<([\da-f]+)>\s*<([\da-f]+)>\s*(?:<([\da-f\s]*)>|\[([^\]]*)\])/gi);
    for (const [, low = '', high = '', destination, list = ''] of entries) {
      if (destination !== undefined) addRange(low, high, destination, into);
      else for (const [, text = ''] of list.matchAll(/<([\da-f\s]*)>/gi)) addAll(utf16beHex(text), into);
    }
  }
  return into;
};

const ESCAPES: Record<string, string> = { n: '\n', r: '\r', t: '\t', b: '\b', f: '\f', '(': '(', ')': ')', '\\': '\\' };

const literalBytes = (text: string): Buffer =>
  Buffer.from(
    text.replace(/\\([0-7]{1,3}|[\s\S])/g, (whole, escaped: string) =>
      /^[0-7]/.test(escaped) ? String.fromCharCode(Number.parseInt(escaped, 8) & 255) : (ESCAPES[escaped] ?? whole),
    ),
    'latin1',
  );

const hexBytes = (text: string): Buffer => Buffer.from(text.replace(/\s+/g, ''), 'hex');

const pdfText = (bytes: Buffer): string => {
  if (bytes[0] !== 0xfe || bytes[1] !== 0xff) return bytes.toString('latin1');
  const units = Buffer.from(bytes.subarray(2, bytes.length - (bytes.length % 2)));
  return units.swap16().toString('utf16le');
};

/** Adds the characters of glyphs that stand for no single one, such as joined Arabic letters: the page names them itself. */
export const charsFromActualText = (content: string, into: Set<string>): Set<string> => {
  const spans = content.matchAll(/\/ActualText\s*(?:<([\da-f\s]*)>|\(((?:\\[\s\S]|[^\\)])*)\))/gi);
  for (const [, hex, literal = ''] of spans) {
    addAll(pdfText(hex === undefined ? literalBytes(literal) : hexBytes(hex)), into);
  }
  return into;
};

const inflate = (data: Uint8Array): Buffer | null => {
  // A stream cut short still gives what came before the cut.
  for (const finishFlush of [constants.Z_FINISH, constants.Z_SYNC_FLUSH]) {
    try {
      return inflateSync(data, { finishFlush });
    } catch {
      // The next way, or none: such a stream is passed over.
    }
  }
  return null;
};

/** The decoded streams of a PDF, in file order, one character a byte. Pictures and the like are left out. */
function* pdfStreams(bytes: Buffer): Generator<string> {
  const text = bytes.toString('latin1');
  const starts = /(?<!end)stream\r?\n/g;
  for (let start = starts.exec(text); start; start = starts.exec(text)) {
    const dictionaryAt = text.lastIndexOf('<<', start.index);
    const dictionary = dictionaryAt < 0 ? '' : text.slice(dictionaryAt, start.index);
    const from = starts.lastIndex;
    const length = /\/Length (\d+)(?!\d|\s+\d+\s+R)/.exec(dictionary)?.[1];
    const to = length === undefined ? text.indexOf('endstream', from) : from + Number(length);
    if (to < from || to > bytes.length) return;
    const data = bytes.subarray(from, to);
    if (dictionary.includes('/FlateDecode')) yield inflate(data)?.toString('latin1') ?? '';
    else if (!dictionary.includes('/Filter')) yield data.toString('latin1');
    starts.lastIndex = to;
  }
}

/** Every character that a PDF's fonts and pages name; none when the file carries no such maps. */
export const charsInPdf = (bytes: Uint8Array): Set<string> => {
  const found = new Set<string>();
  for (const stream of pdfStreams(Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength))) {
    if (stream.includes('begincmap')) charsFromCMap(stream, found);
    else if (stream.includes('/ActualText')) charsFromActualText(stream, found);
  }
  return found;
};

/**
 * The characters that did not reach the PDF: printing drops those of a font it cannot embed without a word. A file without
 * maps tells nothing, which is no problem either.
 */
export const missingFromPdf = (bytes: Uint8Array, items: readonly PrintedItem[]): TextProblem[] => {
  const present = charsInPdf(bytes);
  return present.size ? textProblems(items, (character) => !present.has(character)) : [];
};
