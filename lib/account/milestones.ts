/** The first time an account did each of a few things. */
const MILESTONES = [
  'demo_installed',
  'media_imported',
  'playlist_built',
  'game_window_opened',
  'phone_joined',
  'game_played',
] as const;
export type Milestone = (typeof MILESTONES)[number];

/** A round counts as played with its fifth song. */
export const GAME_PLAYED_SONGS = 5;

export const isMilestone = (name: string): name is Milestone => (MILESTONES as readonly string[]).includes(name);

export interface MilestoneRow {
  name: string;
  /** The account's id; empty when nobody was signed in. */
  owner: string;
  at: string;
  /** A small JSON record. */
  detail: string | null;
  sent_at: string | null;
}

export interface ReportedMilestone {
  name: Milestone;
  at: string;
  detail: unknown;
}

/** What the database shows of the time before milestones were noted. */
export const backfillFrom = (shown: {
  libraryVideos: number;
  ownPlaylists: number;
  games: number;
  demoInstalled: boolean;
}): Milestone[] => [
  ...(shown.demoInstalled ? (['demo_installed'] as const) : []),
  ...(shown.libraryVideos > 0 ? (['media_imported'] as const) : []),
  ...(shown.ownPlaylists > 0 ? (['playlist_built'] as const) : []),
  ...(shown.games > 0 ? (['game_played'] as const) : []),
];

const parsed = (detail: string | null): unknown => {
  try {
    return JSON.parse(detail ?? 'null');
  } catch {
    return null;
  }
};

/** What the account has not reported yet, each with its earliest time. Rows of other accounts stay here. */
export const batchToSend = (rows: readonly MilestoneRow[], profileId: string): ReportedMilestone[] => {
  const firsts = new Map<Milestone, MilestoneRow>();
  for (const row of rows) {
    if (!isMilestone(row.name) || row.sent_at || (row.owner && row.owner !== profileId)) continue;
    const first = firsts.get(row.name);
    if (!first || row.at < first.at) firsts.set(row.name, row);
  }
  return [...firsts].map(([name, { at, detail }]) => ({ name, at, detail: parsed(detail) }));
};
