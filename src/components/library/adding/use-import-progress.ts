import { useState } from 'react';
import { toast, useOneAtATime } from '../../../ui/index.ts';
import type { ImportSummary } from './import-summary.ts';

/** An import can take minutes: what became of it stays for a host who looked away. */
export const sayImported = (summary: ImportSummary) => toast({ ...summary, seconds: 20 });

export interface Progress {
  readonly processed: number;
  readonly total: number;
}

/** How far the running import is, and the way to run one. */
export const useImportProgress = () => {
  const [progress, setProgress] = useState<Progress | null>(null);

  const followImport = useOneAtATime(async (total: number, work: () => Promise<void>) => {
    setProgress({ processed: 0, total });
    const stopListening = coreAPI.videos.onAddProgress(({ processed, total }) => setProgress({ processed, total }));
    try {
      await work();
    } finally {
      stopListening();
      setProgress(null);
    }
  });

  return { progress, followImport };
};

export type FollowImport = ReturnType<typeof useImportProgress>['followImport'];
