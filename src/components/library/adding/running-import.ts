import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { toast } from '../../../ui/index.ts';
import type { ImportSummary } from './import-summary.ts';

export interface Progress {
  readonly processed: number;
  readonly total: number;
}

/** How far the import under way is. It outlives the screen: hosts walk on while songs are added, and come back. */
export const importStore = createStore<{ progress: Progress | null }>(() => ({ progress: null }));

export const useImportProgress = (): Progress | null => useStore(importStore, ({ progress }) => progress);

/** Runs an import of so many files, unless one is under way. */
export const followImport = async (total: number, work: () => Promise<void>) => {
  if (importStore.getState().progress) return;
  importStore.setState({ progress: { processed: 0, total } });
  const stopListening = coreAPI.videos.onAddProgress(({ processed, total }) =>
    importStore.setState({ progress: { processed, total } }),
  );
  try {
    await work();
  } finally {
    stopListening();
    importStore.setState({ progress: null });
  }
};

/** An import can take minutes: what became of it stays for a host who looked away. */
export const sayImported = (summary: ImportSummary) => toast({ ...summary, seconds: 20 });
