/** A whole night to try: a free playlist with its songs and its cards, for a host who owns no music video yet. */
import type { DemoNightInstalled, DemoNightState } from '../../lib/common/demo-night/demo-night.ts';
import { dismissDemoNight } from '../account/index.ts';
import { handle, type PushTarget } from '../shell/index.ts';
import { installDemoNight } from './install.ts';
import { previewRemoval, removeDemoNight } from './remove.ts';
import { readState } from './state.ts';

export { removeUnfinishedTracks } from './remove.ts';

const INSTALLING = 'Demo Night is still installing. Cancel it first.';

let demoNightInstall: { readonly answer: Promise<DemoNightInstalled>; readonly abort: AbortController } | null = null;

const demoNightState = (): DemoNightState => ({ ...readState(), installing: !!demoNightInstall });

/** Whoever asks while it is being installed gets the same answer. */
const install = (page: PushTarget): Promise<DemoNightInstalled> => {
  if (!demoNightInstall) {
    const abort = new AbortController();
    const answer = installDemoNight(page, abort.signal).finally(() => {
      demoNightInstall = null;
    });
    demoNightInstall = { answer, abort };
  }
  return demoNightInstall.answer;
};

/** Whole files stay for the next time; nothing else does. */
export const cancelDemoNight = () => demoNightInstall?.abort.abort();

export const registerDemoNight = () => {
  handle('demo-night-status', demoNightState);
  handle('demo-night-install', ({ window }) => install(window));
  handle('demo-night-cancel', () => {
    cancelDemoNight();
    return { success: true } as const;
  });
  handle('demo-night-remove', (_caller, { preview = false } = {}) => {
    if (demoNightInstall) return { success: false, message: INSTALLING } as const;
    return preview ? previewRemoval() : removeDemoNight();
  });
  handle('demo-night-dismiss', () => {
    dismissDemoNight();
    return demoNightState();
  });
};
