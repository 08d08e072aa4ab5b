import { useCallback, useEffect, useRef, useState } from 'react';
import type { CompetitionRecord, OrgStandings, TableRow } from '../../../lib/common/competitions/answers.ts';

interface OpenCompetition {
  record: CompetitionRecord;
  local: readonly TableRow[];
  /** None while the account server has not answered. */
  org?: OrgStandings;
}

/**
 * The competition whose dialog is open: first as this computer knows it, then as the whole business does. What is answered
 * after the host has gone on, to another competition or another price, is dropped.
 */
export const useOpenCompetition = (id: string | null) => {
  const [open, setOpen] = useState<OpenCompetition | null>(null);
  const asked = useRef(0);
  const wanted = useRef(id);
  wanted.current = id;

  const load = useCallback(async () => {
    // A price that is saved by closing the dialog asks once more.
    if (id !== wanted.current) return;
    asked.current += 1;
    const turn = asked.current;
    const current = () => turn === asked.current;
    if (!id) return setOpen(null);
    const [record, { standings: local }] = await Promise.all([
      coreAPI.competitions.get(id),
      coreAPI.competitions.standings(id),
    ]);
    if (!current()) return;
    setOpen(record && { record, local });
    if (!record) return;
    const unavailable = { enabled: true, error: 'unavailable' } as const;
    const org = await coreAPI.competitions.orgStandings(id).catch(() => unavailable);
    if (current()) setOpen({ record, local, org });
  }, [id]);

  useEffect(() => {
    load();
  }, [load]);

  return { open, load };
};
