import type { HealedEntry, RepairEntry, RepairPlan } from '../../../../lib/common/library/repair.ts';
import { songPathText } from '../../../../lib/common/library/song.ts';

/** The songs whose file links the host may still want to look at. */
export interface FileReport {
  /** The media library folder that was looked in. */
  readonly libraryPath: string;
  /** So many files are gone that the folder itself is likely wrong. */
  readonly systemic: boolean;
  /** Approved during this visit; each can be undone. */
  readonly relinked: readonly HealedEntry[];
  /** A close match each, for the host to judge. */
  readonly confirm: readonly RepairEntry[];
  readonly missing: readonly RepairEntry[];
}

export const reportOf = ({ libraryPath, systemic, confirm, missing }: RepairPlan): FileReport => ({
  libraryPath,
  systemic,
  relinked: [],
  confirm,
  missing,
});

export const entriesIn = ({ relinked, confirm, missing }: FileReport): number =>
  relinked.length + confirm.length + missing.length;

export const needsAttention = ({ confirm, missing }: FileReport): boolean => confirm.length + missing.length > 0;

export const without = (report: FileReport, id: string): FileReport => {
  const others = <Entry extends RepairEntry>(entries: readonly Entry[]) => entries.filter((entry) => entry.id !== id);
  return {
    ...report,
    relinked: others(report.relinked),
    confirm: others(report.confirm),
    missing: others(report.missing),
  };
};

/** The host put the proposed relinks off: they lead the close matches. */
export const putOff = (report: FileReport, pending: readonly RepairEntry[]): FileReport => ({
  ...report,
  confirm: [...pending, ...report.confirm],
});

export const repaired = (
  report: FileReport,
  pending: readonly HealedEntry[],
  failed: ReadonlySet<string>,
): FileReport => ({
  ...report,
  relinked: [...report.relinked, ...pending.filter(({ id }) => !failed.has(id))],
  missing: [...report.missing, ...pending.filter(({ id }) => failed.has(id))],
});

/** The old name is back, and its file still gone. */
export const undone = (report: FileReport, { newFilename, newFolder, ...entry }: HealedEntry): FileReport => ({
  ...report,
  relinked: report.relinked.filter(({ id }) => id !== entry.id),
  missing: [...report.missing, { ...entry, suggestion: null, reason: null }],
});

export const oldPlace = ({ folder, filename }: RepairEntry): string => songPathText(folder, filename);

export const foundPlace = ({ suggestion, suggestionFolder }: RepairEntry): string =>
  songPathText(suggestionFolder, suggestion);
