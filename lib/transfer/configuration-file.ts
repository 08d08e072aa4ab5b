import { MEDIA_COLUMNS } from '../common/account/settings.ts';

/** Any row of an export, its keys named after the table's columns. */
export type Row = Readonly<Record<string, unknown>>;

export const isRow = (value: unknown): value is Row =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/**
 * The sections of a Share Configuration, in the file's order: 'rows' holds a table's rows, 'row' the single row of a
 * settings table, 'themes' the card themes.
 */
export const CONFIGURATION_SECTIONS = {
  genres: 'rows',
  tags: 'rows',
  videos: 'rows',
  playlists: 'rows',
  playlist_videos: 'rows',
  cards: 'rows',
  preEventPromos: 'rows',
  sound_effects: 'rows',
  venues: 'rows',
  game_history: 'rows',
  card_themes: 'themes',
  player_passes: 'rows',
  player_pass_devices: 'rows',
  player_consents: 'rows',
  attendance: 'rows',
  wins: 'rows',
  paper_card_claims: 'rows',
  competitions: 'rows',
  competition_rules: 'rows',
  competition_multipliers: 'rows',
  badges: 'rows',
  player_badges: 'rows',
  display_settings: 'row',
  general_settings: 'row',
  game_settings: 'row',
  winning_patterns: 'rows',
  card_generation_settings: 'row',
  custom_patterns: 'rows',
} as const;

const GENERAL_MEDIA = MEDIA_COLUMNS.filter((column) => column !== 'file_library_directory');

interface MediaSources {
  videos: Iterable<Row>;
  generalSettings: Row;
  promos: Iterable<Row>;
  soundEffects: Iterable<Row>;
  cardSettings: Row;
}

/** The media files a configuration refers to, each once. Demo Night songs are left out: a computer downloads its own. */
export const requiredFiles = (sources: MediaSources): string[] => {
  const files = new Set<unknown>();
  for (const video of sources.videos) files.add(video.is_demo ? null : video.filename).add(video.thumbnail);
  for (const column of GENERAL_MEDIA) files.add(sources.generalSettings[column]);
  for (const promo of sources.promos) files.add(promo.filePath);
  for (const effect of sources.soundEffects) files.add(effect.filename);
  files.add(sources.cardSettings.logo_image_file).add(sources.cardSettings.image_2_file);
  return [...files].filter((file): file is string => typeof file === 'string' && file !== '');
};

/** What an export leaves out of a row: players' addresses, since the file may go to another person, and this computer's screen. */
export const withoutPrivateValues = (section: string, row: Row): Row => {
  if (section === 'player_passes') return { ...row, email: null, email_verified_at: null, email_redacted: 1 };
  if (section !== 'general_settings') return row;
  const { venue_display: _ofThisComputer, ...rest } = row;
  return rest;
};

export interface ExportFacts {
  exportDate: string;
  appVersion: string;
}

/** "required-files.txt": what the host copies across by hand. */
export const requiredFilesText = ({ exportDate, appVersion }: ExportFacts, files: readonly string[]): string =>
  [
    'Tavelo Bingo System Export - Required Files',
    '',
    `Export Date: ${exportDate}`,
    `App Version: ${appVersion}`,
    '',
    "Copy the following files to your target machine's directories:",
    '',
    files.map((file) => `- ${file}`).join('\n'),
    '',
    'Checked Locations on Target:',
    '- Main Video Library (from general_settings.file_library_directory)',
    '',
    'Note: Paths are relative; adjust if absolute paths were exported.',
  ].join('\n');

export interface Configuration extends Readonly<Record<string, unknown>> {
  metadata: { requiredFiles: unknown[]; appVersion?: unknown };
}

/** Tells a Share Configuration from every other JSON file, a single playlist's export included. */
export const isConfiguration = (value: unknown): value is Configuration =>
  isRow(value) &&
  !value.playlist &&
  isRow(value.metadata) &&
  Array.isArray(value.metadata.requiredFiles) &&
  ['general_settings', 'game_settings', 'display_settings'].every((section) => Object.hasOwn(value, section));

/** A version as the file gives it, when it gives one. */
export const versionOf = (metadata: Row): string | null => (metadata.appVersion ? String(metadata.appVersion) : null);
