import { sharedRun } from '../../lib/common/shared-run.ts';
import type { AppWindow } from '../shell/index.ts';

/** A window of which there is one at most. */
export const soleWindow = (create: () => Promise<AppWindow>) => {
  let current: AppWindow | null = null;
  let opening: Promise<unknown> | null = null;

  const make = sharedRun(async () => {
    const window = await create();
    current = window;
    window.once('closed', () => {
      if (current === window) current = null;
    });
    return window;
  });
  /** Also when there is one, which may be about to go. */
  const openNew = () => {
    const made = make();
    opening = made.catch(() => {});
    return made;
  };

  return {
    openNew,
    /** The window, while it is open. */
    current: () => current,
    /** The window that is there, or a new one. */
    open: async () => current ?? openNew(),
    /** Closes it, also when it is only just opening. */
    close: async () => {
      await opening;
      await current?.close();
    },
  };
};
