import { readFile } from 'node:fs/promises';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { create, type Font } from 'fontkit';
import { orderFontFiles } from './font-advice.ts';
import { fontFilesIn, isPlaceholderFont } from './font-folders.ts';

/** Damaged files are many and must never end a scan: what cannot be read is a font this computer cannot use. */
const attempt = <Result>(read: () => Result): Result | undefined => {
  try {
    return read();
  } catch {
    return undefined;
  }
};

const facesIn = async (file: string): Promise<Font[]> => {
  const bytes = await readFile(file).catch(() => null);
  const font = bytes && attempt(() => create(bytes));
  if (!font) return [];
  const faces = 'fonts' in font ? (attempt(() => font.fonts) ?? []) : [font];
  return faces.filter((face) => attempt(() => !isPlaceholderFont(face.familyName || face.postscriptName || '')));
};

const allFontFiles = async (folders: readonly string[]) => {
  const files: string[] = [];
  for (const folder of folders) files.push(...(await fontFilesIn(folder)));
  return files;
};

/** Those of the characters that no installed font can draw. */
export const findUncoveredChars = async (
  characters: Iterable<string>,
  folders: readonly string[],
): Promise<Set<string>> => {
  const left = new Set(characters);
  if (!left.size) return left;
  for (const file of orderFontFiles(await allFontFiles(folders), left)) {
    for (const face of await facesIn(file)) {
      attempt(() => {
        for (const character of left) {
          if (face.hasGlyphForCodePoint(character.codePointAt(0) ?? 0)) left.delete(character);
        }
      });
    }
    if (!left.size) break;
    await nextTurn();
  }
  return left;
};

/** The families of every installed font, each once, hidden system faces left out. */
export const listFontFamilies = async (folders: readonly string[]): Promise<string[]> => {
  const families = new Set<string>();
  for (const file of await allFontFiles(folders)) {
    for (const { familyName } of await facesIn(file)) {
      const family = familyName?.trim();
      if (family && !family.startsWith('.')) families.add(family);
    }
    await nextTurn();
  }
  return [...families].sort((a, b) => a.localeCompare(b));
};
