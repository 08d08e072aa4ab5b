import { once } from 'node:events';
import { join } from 'node:path';
import type { Canceled, Failed } from '../../lib/common/answers.ts';
import { type AppWindow, desktop, fileUrl, relaunch, showMessageBox } from '../shell/index.ts';

/**
 * Without its database the application shows nothing but this, and offers a new start. `restore` puts a backup in the place of a
 * damaged one before that; it answers only when nothing came of it.
 */
export const tellStartFailure = async (
  why: string,
  restore?: (window: AppWindow) => Promise<Canceled | Failed | undefined>,
) => {
  const bounds = { width: 640, height: 400 };
  const window = await desktop.open({
    url: fileUrl(join(import.meta.dirname, 'start-failure.html')),
    bridge: 'none',
    bounds,
  });
  await once(window, 'loaded');
  const buttons = [restore ? 'Restore Backup' : 'Try Again', 'Quit'];
  const help = restore
    ? 'The file is damaged. A backup can take its place, and the damaged file is kept.'
    : 'Nothing was changed.';
  for (let detail = `${why}\n\n${help}`; ; ) {
    const answer = await showMessageBox(window, {
      type: 'error',
      title: 'Tavelo Bingo cannot start',
      message: 'Your data could not be opened.',
      detail,
      buttons,
      cancelId: 1,
    });
    if (answer !== 0) return;
    if (!restore) return relaunch();
    const outcome = await restore(window);
    if (outcome?.error) detail = outcome.error;
  }
};
