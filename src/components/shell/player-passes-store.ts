import { createStore } from 'zustand/vanilla';

/** Whether Player Passes are on, for everything in the console that comes and goes with them. */
export const playerPassesStore = createStore(() => ({ on: false }));

export const readPlayerPasses = async () => {
  const on = await coreAPI.players.isEnabled().catch(() => false);
  playerPassesStore.setState({ on });
};

export const switchPlayerPasses = async (wanted: boolean) => {
  const { enabled: on } = await coreAPI.players.setEnabled(wanted);
  playerPassesStore.setState({ on });
};
