/** What the feed says of its newest release. */
export interface UpdateInformation {
  version?: string;
  releaseDate?: string;
}

/** A check without `info` found no feed to ask; `info` is null when the running version is the newest. */
export type UpdateCheck = { available: boolean; info?: UpdateInformation | null } | { error: string };

export interface DownloadProgress {
  /** From 0 to 100, with fractions. */
  percent?: number;
}
