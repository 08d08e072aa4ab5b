import { FONTS } from '../../lib/cards/card-settings-defaults.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { ImportedThemes } from '../../lib/common/transfer/answers.ts';
import { validateVenue } from '../../lib/common/venues/venue.ts';
import { generateVenueCode, isVenueCode } from '../../lib/players/venue-code.ts';
import { type Configuration, isRow, type Row } from '../../lib/transfer/configuration-file.ts';
import { type ImportedTable, readRow } from '../../lib/transfer/configuration-rows.ts';
import { type ColumnValues, insertRow, resetLateStarts, row, run, transaction } from '../database/index.ts';
import { importedFolder } from '../library/index.ts';
import { mergeConfiguration } from '../themes/index.ts';

/** Emptied in this order: the queue and the played list name songs that could not be deleted before them. */
const REPLACED_TABLES = [
  'current_queue',
  'played_videos',
  'bingo_calls',
  'players',
  'digital_games',
  'game_history',
  'player_badges',
  'badges',
  'competition_multipliers',
  'competition_rules',
  'competitions',
  'wins',
  'attendance',
  'player_consents',
  'paper_card_claims',
  'player_pass_devices',
  'player_passes',
  'cards',
  'playlist_videos',
  'playlists',
  'videos',
  'tags',
  'genres',
  'preEventPromos',
  'sound_effects',
  'venues',
  'card_generation_settings',
  'custom_patterns',
  'winning_patterns',
  'game_settings',
  'general_settings',
  'display_settings',
];

/** A value that no column can hold is refused by the database, which ends the import. */
const insert = (table: ImportedTable, values: Record<string, unknown>) => insertRow(table, values as ColumnValues);

/** A card's grid in compact form. The ids in it are kept: they are the ids of the songs that come with it. */
const checkedGrid = (card: Row): unknown => {
  try {
    const grid: unknown = JSON.parse(String(card.grid));
    if (!Array.isArray(grid) || grid.length === 0 || !grid.every(Array.isArray)) throw new Error('not a grid of rows');
    if (!grid.flat().every((cell) => isRow(cell) && typeof cell.id === 'string')) {
      console.warn(`Card ${card.cardNumber} has a cell without a song`);
    }
    return JSON.stringify(grid);
  } catch (error) {
    console.warn(`Failed to validate grid for card ${card.cardNumber}:`, errorMessage(error));
    return card.grid ?? null;
  }
};

interface KeptValues {
  demo_night_dismissed: number;
  venue_display: string | null;
  file_library_directory: string | null;
}

const keepOwnValues = (
  { demo_night_dismissed, venue_display, file_library_directory }: KeptValues,
  hasLibrary: boolean,
) => {
  if (demo_night_dismissed === 1) run('UPDATE general_settings SET demo_night_dismissed = 1');
  if (venue_display) run('UPDATE general_settings SET venue_display = ?', venue_display);
  if (file_library_directory && !hasLibrary) {
    run('UPDATE general_settings SET file_library_directory = ?', file_library_directory);
  }
};

/**
 * Puts a file's set-up in the place of this computer's, whole or not at all. Answers the sections that the file, being
 * older, did not carry, and what became of its card themes. `hasLibrary` says whether the file's media library folder is on
 * this computer; otherwise the folder of now stays.
 */
export const replaceData = (
  data: Configuration,
  hasLibrary: boolean,
): { missing: string[]; cardThemes: ImportedThemes | null } =>
  transaction(() => {
    const now = new Date().toISOString();
    const missing: string[] = [];

    const section = (name: ImportedTable): Row[] => {
      const found = data[name] ?? null;
      if (found === null) {
        missing.push(name);
        return [];
      }
      if (!Array.isArray(found) || !found.every(isRow)) {
        throw new Error(
          `Export section "${name}" is corrupt (expected a list). Import cancelled; your data is unchanged.`,
        );
      }
      return found;
    };
    const fill = (table: ImportedTable, changed?: (source: Row) => Record<string, unknown>) => {
      for (const source of section(table)) insert(table, { ...readRow(table, source, now), ...changed?.(source) });
    };
    const fillSettings = (table: ImportedTable, extra: Record<string, unknown> = {}) => {
      const settings = data[table];
      if (settings) insert(table, { ...readRow(table, isRow(settings) ? settings : {}, now), ...extra });
    };

    const own = row<KeptValues>(
      'SELECT demo_night_dismissed, venue_display, file_library_directory FROM general_settings LIMIT 1',
    );
    for (const table of REPLACED_TABLES) run(`DELETE FROM "${table}"`);

    fill('genres');
    fill('tags');
    fill('videos', (song) => ({ folder: importedFolder(song) }));
    fill('playlists');
    fill('playlist_videos');
    resetLateStarts();
    fill('cards', (card) => ({ grid: checkedGrid(card) }));
    fill('game_history');
    fill('player_passes');
    fill('player_pass_devices');
    fill('paper_card_claims');
    fill('player_consents');
    fill('attendance');
    fill('wins');
    fill('competitions');
    fill('competition_rules');
    fill('competition_multipliers');
    fill('badges');
    fill('player_badges');
    fill('preEventPromos');
    fill('sound_effects');

    const codes = new Set<string>();
    fill('venues', (venue) => {
      const checked = validateVenue(venue);
      const code = isVenueCode(venue.code) && !codes.has(venue.code) ? venue.code : generateVenueCode(codes);
      codes.add(code);
      return { ...checked, code };
    });

    fillSettings('display_settings');
    fillSettings('general_settings');
    if (own) keepOwnValues(own, hasLibrary);
    fillSettings('game_settings');
    fill('winning_patterns');
    fill('custom_patterns');
    fillSettings('card_generation_settings', FONTS);
    const cardThemes = Object.hasOwn(data, 'card_themes') ? mergeConfiguration(data.card_themes) : null;
    return { missing, cardThemes };
  });
