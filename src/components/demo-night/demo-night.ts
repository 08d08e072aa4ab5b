import { createStore } from 'zustand/vanilla';
import type {
  DemoNightProgress,
  DemoNightRemovalPreview,
  DemoNightState,
} from '../../../lib/common/demo-night/demo-night.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { toast } from '../../ui/index.ts';
import { keptSongsLine } from './demo-night-texts.ts';

interface DemoNightView {
  /** As the core last told it. */
  readonly state: DemoNightState | null;
  readonly readFailed: boolean;
  /** This card waits on an install call. */
  readonly installing: boolean;
  readonly progress: DemoNightProgress | null;
  /** What a removal would take along: held while the host is asked about it. */
  readonly removal: DemoNightRemovalPreview | null;
}

/** Several cards can wait on one installation: they say its outcome in one toast. */
const TOAST_ID = 'demo-night';

const say = (title: string, description?: string) => toast({ id: TOAST_ID, title, description });

const sayFailed = (title: string, description: string) =>
  toast({ id: TOAST_ID, title, description, variant: 'destructive' });

/** What the last card knew: the next one comes up with it, so that nothing below it moves once the core has answered. */
let lastKnown: DemoNightState | null = null;
export const lastKnownState = () => lastKnown;

/** For the first card of the page, asked while the console finds out who is signed in. */
export const readAhead = async () => {
  lastKnown = await coreAPI.demoNight.status().catch(() => null);
};

/** Follows Demo Night for one card, from the moment the card opens until it closes. */
export const followDemoNight = () => {
  const store = createStore<DemoNightView>(() => ({
    state: null,
    readFailed: false,
    installing: false,
    progress: null,
    removal: null,
  }));
  const { getState, setState } = store;
  store.subscribe(({ state }) => {
    lastKnown = state ?? lastKnown;
  });
  let open = false;

  const read = async () => {
    try {
      const state = await coreAPI.demoNight.status();
      if (!open) return;
      const begun = state.installing && !getState().state?.installing;
      setState({ state, readFailed: false });
      // Started elsewhere, or before the page was reloaded: the core answers every caller from the same run.
      if (begun && !getState().installing) await install();
    } catch {
      setState({ readFailed: true });
    }
  };

  const install = async () => {
    setState({ installing: true });
    try {
      const answer = await coreAPI.demoNight.install();
      if (answer.success) {
        setState({ state: answer });
        say('Demo Night is ready', 'Press Play Demo Night to load it on Play Game.');
      } else if (!answer.canceled) {
        sayFailed('Demo Night could not be installed', answer.message);
      }
    } catch (error) {
      sayFailed('Demo Night could not be installed', errorMessage(error));
    }
    setState({ installing: false, progress: null });
    await read();
  };

  const remove = async (options?: { preview: true }) => {
    try {
      const answer = await coreAPI.demoNight.remove(options);
      if (answer.success) return answer;
      sayFailed('Demo Night was not removed', answer.message);
    } catch (error) {
      sayFailed('Demo Night was not removed', errorMessage(error));
    }
    return null;
  };

  return {
    store,
    read,
    install,
    open: () => {
      open = true;
      read();
      const stopListening = coreAPI.demoNight.onProgress((progress) => setState({ progress }));
      return () => {
        open = false;
        stopListening();
      };
    },
    cancel: () => coreAPI.demoNight.cancel(),
    dismiss: async () => setState({ state: await coreAPI.demoNight.dismiss() }),
    askToRemove: async () => {
      const answer = await remove({ preview: true });
      if (answer?.preview) setState({ removal: answer });
    },
    keep: () => setState({ removal: null }),
    remove: async () => {
      setState({ removal: null });
      const answer = await remove();
      if (!answer || answer.preview) return;
      setState({ state: answer });
      say('Demo Night removed', keptSongsLine(answer));
    },
  };
};
