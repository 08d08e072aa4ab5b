/*
 * Builds a lazy record of the stored card themes, with their pictures as base64 text because JSON
 * has no bytes. The generators query only while the record is being consumed, so the database must
 * stay open until its last piece is read.
 */
import type { DatabaseSync } from 'node:sqlite';
import { type ThemeRow, themeFromRow } from '../../lib/themes/theme-row.ts';
import { LazyList, LazyRecord } from '../../lib/transfer/json-pieces.ts';

interface Marks {
  default_print_id: string | null;
  active_digital_id: string | null;
}

/**
 * Slots whose name ends in ":pending" stay out of the export.
 */
const SAVED_PICTURES = `
  SELECT slot, mime, version, data FROM card_theme_images WHERE theme_id = ? AND slot NOT LIKE '%:pending'
`;

/** The card themes of a database as a configuration carries them, read one picture at a time. */
export const travellingThemes = (database: DatabaseSync): LazyRecord => {
  function* images(id: string) {
    for (const { slot, mime, version, data } of database.prepare(SAVED_PICTURES).iterate(id)) {
      yield { slot, mime, version, data: (data as Uint8Array).toBase64() };
    }
  }
  function* themes() {
    const stored = database.prepare('SELECT id, name, json FROM card_themes ORDER BY name COLLATE NOCASE');
    // This query is still open while a theme's pictures are read, so `images` prepares a statement
    // of its own.
    for (const row of stored.iterate() as Iterable<unknown> as Iterable<ThemeRow>) {
      const { id, name } = row;
      yield new LazyRecord({ id, name, theme: themeFromRow(row), images: new LazyList(() => images(id)) });
    }
  }
  // Read at once, unlike the themes. Without a row both marks become null.
  const marks = database.prepare('SELECT * FROM card_theme_state').get() as unknown as Marks | undefined;
  return new LazyRecord({
    themes: new LazyList(themes),
    defaultPrintId: marks?.default_print_id || null,
    activeDigitalId: marks?.active_digital_id || null,
  });
};
