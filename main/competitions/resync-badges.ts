import { errorMessage } from '../../lib/common/error-message.ts';
import { generalSettings, playerIdentityEnabled } from '../account/index.ts';
import { rows, run } from '../database/index.ts';
import { queueBadge } from './outgoing.ts';

/**
 * Sends every badge once more, once in the life of this computer's database. Two laptops of a business that each made the
 * same badge are two badges to the server until it has both definitions whole; older versions left parts of them out.
 */
export const resyncBadgeDefinitions = () => {
  try {
    if (!playerIdentityEnabled()) return;
    const { id, badges_resynced_at } = generalSettings();
    if (badges_resynced_at) return;
    const badges = rows<{ id: string }>('SELECT id FROM badges');
    for (const badge of badges) queueBadge(badge.id);
    run('UPDATE general_settings SET badges_resynced_at = ? WHERE id = ?', new Date().toISOString(), id);
    if (badges.length) console.log(`Player sync re-queued ${badges.length} badge definition(s) for merging`);
  } catch (error) {
    console.error('Badge resync error:', errorMessage(error));
  }
};
