/** The application's package record; only its version is always there. */
export interface ApplicationInfo {
  version: string;
  releaseDate?: string;
  author?: { name: string; email?: string };
}
