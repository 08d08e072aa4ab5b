import { type CardTheme, normaliseTheme } from '../vendor/card-theme/index.ts';

export interface ThemeRow {
  id: string;
  name: string;
  json: string;
  updated_at: number;
}

const parseRecord = (json: string): object => {
  try {
    return Object(JSON.parse(json));
  } catch {
    return {};
  }
};

/** A stored theme as a whole record: damaged values read as the standard card's, and the row's own id and name win. */
export const themeFromRow = ({ id, name, json }: Pick<ThemeRow, 'id' | 'name' | 'json'>): CardTheme =>
  normaliseTheme({ ...parseRecord(json), id, name }).theme;
