/** The online library of card themes: what its list holds, and how the host searches it. */
export interface LibraryTheme {
  id: string;
  name: string;
  description: string;
  /** Ids of categories of the list. */
  categories: string[];
  tags: string[];
  /** Searched, but not shown. */
  keywords: string;
  /** Changes with the theme; empty when it has none. */
  v: string;
  /** Width and height of the previews. */
  paper: [width: number, height: number];
  phone: [width: number, height: number];
}

export interface LibraryCategory {
  id: string;
  name: string;
}

export interface ThemeLibraryList {
  title: string;
  categories: LibraryCategory[];
  themes: LibraryTheme[];
}

export type ShownLibraryTheme = LibraryTheme & { previews: { paper: string; phone: string } };

export type LibraryListAnswer =
  | (Omit<ThemeLibraryList, 'themes'> & { success: true; themes: ShownLibraryTheme[]; message?: undefined })
  | { success: false; message: string };

/** Words without case, accents and punctuation; "R&B" is one word. */
export const plain = (text: string): string =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/['\u2018\u2019]/g, '')
    .replace(/(?<=[a-z0-9])&(?=[a-z0-9])/g, '')
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();

/** All that a theme is found by. */
export const searchWords = (theme: LibraryTheme, categories: readonly LibraryCategory[]): string => {
  const names = categories.filter(({ id }) => theme.categories.includes(id)).map(({ name }) => name);
  return ` ${plain([theme.name, theme.description, ...theme.tags, ...names, theme.keywords].join(' '))}`;
};

/** Whether every word of the query begins one of the theme's. */
export const matches = (words: string, query: string): boolean =>
  plain(query)
    .split(' ')
    .every((word) => words.includes(` ${word}`));
