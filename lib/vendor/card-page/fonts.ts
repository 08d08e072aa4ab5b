import type { PrintHalf } from '../card-theme/index.ts';

/** The family under which the page registers the card fonts it carries. */
export const CARD_FAMILY = 'TaveloCardArimo';

/**
 * Faces for Han, kana and Hangul that the print engine can embed. They stand before the system's own choice, which on macOS
 * can be one that it cannot embed and drops without an error.
 */
const CJK_FACES = [
  'Hiragino Sans GB',
  'Hiragino Sans',
  'Apple SD Gothic Neo',
  'Microsoft YaHei',
  'Yu Gothic',
  'Malgun Gothic',
];

/** Han characters have Chinese, Japanese and Korean forms; the language decides which face, and so which form, prints. */
const LANG_FACES: Record<string, string[]> = {
  ja: ['Hiragino Sans', 'Yu Gothic'],
  ko: ['Apple SD Gothic Neo', 'Malgun Gothic'],
  'zh-Hant': ['Microsoft JhengHei'],
};

/** The page's language from the computer's. */
export const pageLanguage = (locale: unknown): string => {
  const tag = String(locale ?? '').toLowerCase();
  if (/^(ja|ko)/.test(tag)) return tag.slice(0, 2);
  if (!tag.startsWith('zh')) return 'en';
  return /^zh[-_](tw|hk|mo|hant)/.test(tag) ? 'zh-Hant' : 'zh-Hans';
};

/** The language a text shows by its own script, or none. */
export const languageOf = (text: string): string | null => {
  if (/[\p{Script=Hiragana}\p{Script=Katakana}]/u.test(text)) return 'ja';
  return /\p{Script=Hangul}/u.test(text) ? 'ko' : null;
};

const fontStack = (family: string, language = ''): string => {
  const faces = LANG_FACES[language] ?? [];
  const named = [...(family ? [family] : []), CARD_FAMILY, 'Arial', ...new Set([...faces, ...CJK_FACES])];
  return `font-family:${named.map((face) => `'${face}'`).join(',')},sans-serif`;
};

/** The parts of the page that take their face from each part of a theme. */
const ROLES = {
  header: ['.num', '.name', '.songs th'],
  sub: ['.sub'],
  artist: ['.artist'],
  title: ['.title', '.freetxt', '.songs td'],
} satisfies Partial<Record<keyof PrintHalf, string[]>>;

export const fontRules = (print: PrintHalf): string => {
  const languages = Object.keys(LANG_FACES);
  const rules = [
    `body{${fontStack('')}}`,
    ...languages.map((language) => `body:lang(${language}),[lang=${language}]{${fontStack('', language)}}`),
  ];
  for (const [role, parts] of Object.entries(ROLES) as [keyof typeof ROLES, string[]][]) {
    const { family, bold } = print[role];
    rules.push(`${parts}{font-weight:${bold ? 700 : 400}}`);
    if (!family) continue;
    rules.push(`${parts}{${fontStack(family)}}`);
    for (const language of languages) {
      rules.push(`${parts.map((part) => `${part}:lang(${language})`)}{${fontStack(family, language)}}`);
    }
  }
  return rules.join('\n');
};
