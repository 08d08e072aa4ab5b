import { useCallback, useEffect, useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { OrgPlayersAnswer, OutboxStatus } from '../../../lib/common/sync/answers.ts';
import { toast, useOneAtATime } from '../../ui/index.ts';
import { syncToast } from './sync-texts.ts';

const LOOK_AGAIN_MS = 2000;

/** How far the records of this computer have come, and how many players the business has over all of them. */
export const useSync = (reloadPasses: () => Promise<void>) => {
  const [status, setStatus] = useState<OutboxStatus | null>(null);
  const [players, setPlayers] = useState<OrgPlayersAnswer | null>(null);
  const [syncing, setSyncing] = useState(false);

  const readStatus = useCallback(async () => {
    const now = await coreAPI.players.syncStatus().catch(() => null);
    setStatus(now);
    return now;
  }, []);
  const readPlayers = useCallback(async () => setPlayers(await coreAPI.players.orgPlayers().catch(() => null)), []);

  useEffect(() => {
    readStatus();
    readPlayers();
  }, [readStatus, readPlayers]);

  // The core sends by itself as well, and does not say when it is done.
  useEffect(() => {
    if (!status?.enabled || !status.draining) return;
    const timer = setTimeout(readStatus, LOOK_AGAIN_MS);
    return () => clearTimeout(timer);
  }, [status, readStatus]);

  const syncNow = useOneAtATime(async () => {
    setSyncing(true);
    const summary = await coreAPI.players.syncNow().catch((error) => ({ error: errorMessage(error) }));
    const after = await readStatus();
    await reloadPasses();
    await readPlayers();
    toast(syncToast(summary, after));
    setSyncing(false);
  });

  return { status, players, syncing: syncing || (!!status?.enabled && status.draining), syncNow };
};
