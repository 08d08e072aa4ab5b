import { once } from 'node:events';
import { join } from 'node:path';
import { desktop, fileUrl, showMessageBox } from '../shell/index.ts';

/** Without its database the application shows nothing but this. */
export const tellStartFailure = async (why: string) => {
  const bounds = { width: 640, height: 400 };
  const window = await desktop.open({
    url: fileUrl(join(import.meta.dirname, 'start-failure.html')),
    bridge: 'none',
    bounds,
  });
  await once(window, 'loaded');
  await showMessageBox(window, {
    type: 'error',
    title: 'Tavelo Bingo cannot start',
    message: 'Your data could not be opened.',
    detail: `${why}\n\nNothing was changed.`,
    buttons: ['Quit'],
  });
};
