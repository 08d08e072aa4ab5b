import { basename } from 'node:path';

/** Per group of scripts, the font files that the operating systems fall back to, likeliest first. "*" is any run of characters. */
const PREFERRED = {
  Emoji: ['seguiemj.*', 'apple color emoji.*', 'notocoloremoji*', 'seguisym.*', 'apple symbols.*'],
  Han: ['msyh.*', 'hiragino sans gb.*', 'msjh.*', 'yugoth*', 'simsun.*', 'stheiti*', 'notosanscjk*'],
  Hiragana: ['yugoth*', 'meiryo*', 'msgothic*', '*hiragino*|*ヒラギノ*', 'notosanscjk*'],
  Hangul: ['malgun*', 'applesdgothicneo*', 'notosanscjk*'],
  Arabic: ['segoeui.*', 'arial.*', 'tahoma.*', 'geezapro*', 'notosansarabic*', 'notonaskharabic*'],
  Hebrew: ['segoeui.*', 'arial.*', 'arialhb*', 'notosanshebrew*'],
  Thai: ['leelawui*', 'thonburi*', 'notosansthai*'],
  Lao: ['leelawui*', '*lao sangam*', 'notosanslao*'],
  Khmer: ['leelawui*', '*khmer sangam*', 'notosanskhmer*'],
  Myanmar: ['mmrtext*', '*myanmar sangam*', 'notosansmyanmar*'],
  Indic: [
    'nirmala*',
    'kohinoor*',
    '*sangam*',
    ['devanagari', 'bengali', 'gurmukhi', 'gujarati', 'tamil', 'telugu', 'kannada', 'malayalam', 'sinhala']
      .map((script) => `notosans${script}*`)
      .join('|'),
  ],
  Georgian: ['sylfaen*', 'segoeui.*', 'notosansgeorgian*'],
  Armenian: ['sylfaen*', 'segoeui.*', 'notosansarmenian*'],
  Ethiopic: ['ebrima*', 'kefa*', 'notosansethiopic*'],
  Other: ['seguisym.*', 'apple symbols.*', 'notosanssymbols*'],
};

type Group = keyof typeof PREFERRED;

interface ScriptAdvice {
  /** Whose likely files are read first. */
  group: Group;
  /** What the host reads. */
  name: string;
  /** The free font to install. */
  font: string;
}

const advice = (script: string, group: Group, name: string, font = `Noto Sans ${name}`) => ({
  characters: new RegExp(`\\p{Script=${script}}`, 'u'),
  advice: { group, name, font } satisfies ScriptAdvice,
});

const SCRIPTS = [
  advice('Han', 'Han', 'Chinese / Japanese (kanji)', 'Noto Sans SC (Chinese) or Noto Sans JP (Japanese)'),
  advice('Hiragana', 'Hiragana', 'Japanese', 'Noto Sans JP'),
  advice('Katakana', 'Hiragana', 'Japanese', 'Noto Sans JP'),
  advice('Hangul', 'Hangul', 'Korean', 'Noto Sans KR'),
  advice('Arabic', 'Arabic', 'Arabic'),
  advice('Hebrew', 'Hebrew', 'Hebrew'),
  advice('Thai', 'Thai', 'Thai'),
  advice('Lao', 'Lao', 'Lao'),
  advice('Khmer', 'Khmer', 'Khmer'),
  advice('Myanmar', 'Myanmar', 'Burmese', 'Noto Sans Myanmar'),
  advice('Devanagari', 'Indic', 'Hindi / Devanagari', 'Noto Sans Devanagari'),
  advice('Bengali', 'Indic', 'Bengali'),
  advice('Gurmukhi', 'Indic', 'Punjabi', 'Noto Sans Gurmukhi'),
  advice('Gujarati', 'Indic', 'Gujarati'),
  advice('Tamil', 'Indic', 'Tamil'),
  advice('Telugu', 'Indic', 'Telugu'),
  advice('Kannada', 'Indic', 'Kannada'),
  advice('Malayalam', 'Indic', 'Malayalam'),
  advice('Sinhala', 'Indic', 'Sinhala'),
  advice('Georgian', 'Georgian', 'Georgian'),
  advice('Armenian', 'Armenian', 'Armenian'),
  advice('Ethiopic', 'Ethiopic', 'Amharic / Ethiopic', 'Noto Sans Ethiopic'),
];

/** What to call a character's script, and which font to install for it. */
const scriptOf = (character: string): ScriptAdvice => {
  if (/\p{Extended_Pictographic}/u.test(character)) return { group: 'Emoji', name: 'Emoji', font: 'Noto Color Emoji' };
  const script = SCRIPTS.find(({ characters }) => characters.test(character));
  return script?.advice ?? { group: 'Other', name: 'Other symbols', font: 'a font that includes them' };
};

/** One line for each script among the characters: what to install. */
export const installAdvice = (characters: Iterable<string>): string[] => {
  const fonts = new Map<string, string>();
  for (const character of characters) {
    const { name, font } = scriptOf(character);
    if (!fonts.has(name)) fonts.set(name, font);
  }
  return Array.from(fonts, ([name, font]) => `${name}: install ${font}`);
};

const hintPattern = (hint: string): RegExp => {
  const source = hint.replaceAll('.', '\\.').replaceAll('*', '.*');
  return new RegExp(`^(${source})$`, 'iu');
};

/**
 * The font files with the likely ones for the characters first. Reading stops once every character is found, so a single
 * emoji does not cost the whole fonts folder.
 */
export const orderFontFiles = (files: readonly string[], characters: Iterable<string>): string[] => {
  const groups = new Set(Array.from(characters, (character) => scriptOf(character).group));
  const hints = [...groups].flatMap((group) => PREFERRED[group]).map(hintPattern);
  const rank = (file: string) => {
    const name = basename(file).normalize();
    const found = hints.findIndex((hint) => hint.test(name));
    return found < 0 ? hints.length : found;
  };
  const ranked = files.map((file) => ({ file, rank: rank(file) }));
  return ranked.sort((a, b) => a.rank - b.rank).map(({ file }) => file);
};
