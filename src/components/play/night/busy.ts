import { playStore } from '../play-store.ts';

/** Covers the screen while something runs that no press may come between. */
export const whileBusy = async (loadingMessage: string, work: () => Promise<unknown>) => {
  playStore.setState({ loadingMessage });
  try {
    await work();
  } finally {
    playStore.setState({ loadingMessage: null });
  }
};
