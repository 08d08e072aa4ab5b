import { row } from './connection.ts';

/** The one row of a settings table; made of the columns' defaults when there is none. */
export const settingsRow = <Row>(
  table: 'general_settings' | 'display_settings' | 'game_settings' | 'card_generation_settings',
): Row =>
  (row<Row>(`SELECT * FROM ${table} LIMIT 1`) ?? row<Row>(`INSERT INTO ${table} DEFAULT VALUES RETURNING *`)) as Row;
