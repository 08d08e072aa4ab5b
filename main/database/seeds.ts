import { randomUUID } from 'node:crypto';
import { SEED_ROW } from '../../lib/cards/card-settings-defaults.ts';
import { NEW_BUSINESS_NAME } from '../../lib/common/players/business-name.ts';
import { machineId } from '../shell/machine-id.ts';
import { insertRow, row, run } from './connection.ts';

const isEmpty = (table: string) => !row(`SELECT 1 FROM ${table}`);

/** Until the host signs in, a placeholder stands for the account. */
const seedProfile = () => {
  if (isEmpty('profiles')) insertRow('profiles', { id: randomUUID(), businessName: NEW_BUSINESS_NAME });
};

const seedGameSettings = () => {
  if (!isEmpty('game_settings')) return;
  // The delay is named because the column's default is 0 in files older than the column.
  run('INSERT INTO game_settings (sound_effect_volume, digital_auto_mark_delay_seconds) VALUES (1.0, 20)');
};

const seedCardSettings = () => {
  if (isEmpty('card_generation_settings')) insertRow('card_generation_settings', SEED_ROW);
};

/** The first rows of a new file. General settings and tokens get theirs when they are first needed. */
export const seed = () => {
  seedProfile();
  if (isEmpty('display_settings')) run('INSERT INTO display_settings DEFAULT VALUES');
  seedGameSettings();
  seedCardSettings();
  for (const table of ['card_theme_state', 'phone_logo']) run(`INSERT OR IGNORE INTO ${table} (id) VALUES (1)`);
};

/** What the account server knows this computer by. Finding it may ask another program, so it is not looked up again. */
export const fillDeviceId = () => {
  if (!row('SELECT 1 FROM profiles WHERE deviceId IS NULL')) return;
  run('UPDATE OR IGNORE profiles SET deviceId = ? WHERE deviceId IS NULL', machineId());
};
