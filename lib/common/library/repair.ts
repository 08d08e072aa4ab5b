/** A song whose file is not where its row says, and the file found for it. */
export interface RepairEntry {
  id: string;
  title: string;
  artist: string | null;
  filename: string;
  folder: string;
  /** The name of the file found for it, as the disk writes it. */
  suggestion: string | null;
  /** Where that file lies; absent when no close names were looked for. */
  suggestionFolder?: string;
  /** 1 for a file of the same name in another folder. */
  score: number;
  reason: string | null;
  newFilename?: string;
  newFolder?: string;
}

/** An entry that can be relinked without doubt. */
export type HealedEntry = RepairEntry & { newFilename: string; newFolder: string };

export interface RepairPlan {
  /** The media library folder that was looked in. */
  libraryPath: string;
  healed: HealedEntry[];
  /** Close matches for the host to judge. */
  confirm: RepairEntry[];
  missing: RepairEntry[];
  /** So many files are gone that the folder itself is likely wrong; no close names were looked for. */
  systemic: boolean;
  /** The library holds more folders than were searched. */
  truncated: boolean;
}

export interface CheckProgress {
  current: number;
  total: number;
}

export interface Refused {
  error: string;
}

export type RepairsAnswer =
  | {
      applied: number;
      failures: { id: string; reason: string }[];
    }
  | Refused;

/** Where the song points now. */
export type RelinkAnswer = { success: true; filename: string; folder: string } | Refused;
