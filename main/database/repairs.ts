import { FONTS, type FontKey, fontDrift } from '../../lib/cards/card-settings-defaults.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { GameSettings } from '../../lib/common/game/settings.ts';
import { ARTIST_TITLE_KEY, artistTitleEdgeFix, GAME_NAME_KEY } from '../../lib/common/game/text-edges.ts';
import { generateVenueCode } from '../../lib/players/venue-code.ts';
import { row, rows, run, transaction, updateRow } from './connection.ts';

/**
 * Writes how many phones played onto the game that ends, or that a crash cut off. Paper players stay as the host counted
 * them. Only a running phone game has players.
 */
export const finaliseCurrentGame = () => {
  try {
    run(
      `UPDATE game_history SET players_digital = phones.count, players_total = phones.count + ifnull(players_paper, 0)
       FROM (SELECT count(*) AS count FROM players WHERE status = 'accepted') AS phones
       WHERE phones.count > 0 AND id = (SELECT current_game_history_id FROM game_settings LIMIT 1)`,
    );
  } catch (error) {
    console.error('Finalise game counts error:', errorMessage(error));
  }
};

/** A phone game ends with the run it was started in; after a crash its rows and its issued cards are still there. */
export const clearPhoneGame = () => {
  for (const table of ['bingo_calls', 'players', 'digital_games']) run(`DELETE FROM ${table}`);
  run('UPDATE cards SET issued = 0 WHERE issued <> 0');
};

/** A wrong total costs the rest of the start nothing. */
export const repairGameTotals = () => {
  const total = 'ifnull(players_digital, 0) + ifnull(players_paper, 0)';
  try {
    run(`UPDATE game_history SET players_total = ${total} WHERE players_total IS NOT ${total}`);
  } catch (error) {
    console.error('Could not repair game history totals:', error);
  }
};

/** Every venue has a code before anyone types one: making it then would write at the worst moment. All get one, or none. */
export const backfillVenueCodes = () => {
  const venues = rows<{ id: string; code: string | null }>('SELECT id, code FROM venues');
  const codes = new Set(venues.flatMap(({ code }) => code || []));
  transaction(() => {
    for (const { id, code } of venues) {
      if (code) continue;
      const fresh = generateVenueCode(codes);
      codes.add(fresh);
      run('UPDATE venues SET code = ? WHERE id = ?', fresh, id);
    }
  });
};

export const removeRowsWithoutSong = () => {
  for (const table of ['current_queue', 'played_videos', 'playlist_videos']) {
    run(`DELETE FROM ${table} WHERE ifnull(videoId, '') = ''`);
  }
};

/** A song that was to start where its file has ended plays from the beginning: nobody would hear it otherwise. */
export const resetLateStarts = () => {
  run(
    `UPDATE playlist_videos SET startTime = 0 WHERE startTime > 0
     AND startTime >= (SELECT duration FROM videos WHERE videos.id = videoId AND duration > 0)`,
  );
};

/** Older versions let both texts of the venue screen take the same edge, and imports still bring such settings. */
export const separateScreenTexts = () => {
  const settings = row<GameSettings>('SELECT * FROM game_settings');
  const edge = artistTitleEdgeFix(settings);
  if (!settings || !edge) return;
  run(`UPDATE game_settings SET ${ARTIST_TITLE_KEY} = ? WHERE id = ?`, edge, settings.id);
  console.log(
    `Game settings: game name and artist/title were both on the projector's ${settings[GAME_NAME_KEY]} edge — moved artist/title to ${edge}.`,
  );
};

/** The card fonts are the system's, whatever an older version or another computer stored. */
export const resetCardFonts = () => {
  const settings = row<{ id: number } & Record<FontKey, unknown>>('SELECT * FROM card_generation_settings');
  if (!settings) return;
  const drift = Object.entries(fontDrift(settings)) as [FontKey, unknown][];
  if (drift.length === 0) return;
  updateRow('card_generation_settings', settings.id, FONTS);
  const changes = drift.map(([column, old]) => `${column} ${old} -> ${FONTS[column]}`);
  console.log(`Card fonts were not the system values and have been reset: ${changes.join(', ')}`);
};
