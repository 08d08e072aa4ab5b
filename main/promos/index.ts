/*
 * Lets pages list, read, add, change and delete the rows of preEventPromos, each request being one
 * database call with no state kept in between.
 */
import { randomUUID } from 'node:crypto';
import type { Promo } from '../../lib/common/promos/promos.ts';
import { insertRow, row, rows, run, updateRow } from '../database/index.ts';
import { handle } from '../shell/index.ts';

export const registerPromos = () => {
  handle('get-pre-event-promos', () => rows<Promo>('SELECT * FROM preEventPromos'));
  handle('get-pre-event-promo', (_caller, id) => row<Promo>('SELECT * FROM preEventPromos WHERE id = ?', id));
  handle('add-pre-event-promo', (_caller, { name, filePath, autoPlay, autoLoop }) => {
    // The new id is not returned, so a page learns it by reading the promos again.
    insertRow('preEventPromos', { id: randomUUID(), name, filePath, autoPlay, autoLoop });
  });
  handle('update-pre-event-promo', (_caller, { id, name, filePath, autoPlay, autoLoop }) => {
    // All four fields are passed on each time, so the caller sends the whole promo, not just what
    // changed.
    updateRow('preEventPromos', id, { name, filePath, autoPlay, autoLoop });
  });
  handle('delete-pre-event-promo', (_caller, id) => {
    run('DELETE FROM preEventPromos WHERE id = ?', id);
  });
};
