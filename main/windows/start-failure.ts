import { once } from 'node:events';
import { join } from 'node:path';
import type { Canceled, Failed } from '../../lib/common/answers.ts';
import { type AppWindow, desktop, fileUrl, showMessageBox } from '../shell/index.ts';

/**
 * Without its database the application shows nothing but this. `restore` puts a backup in its place and starts the application
 * anew; it answers only when nothing came of that.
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
  const buttons = restore ? ['Restore Backup', 'Quit'] : ['Quit'];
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
      cancelId: buttons.length - 1,
    });
    if (!restore || answer !== 0) return;
    const outcome = await restore(window);
    if (outcome?.error) detail = outcome.error;
  }
};
