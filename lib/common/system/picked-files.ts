/** What the host picked in one of the system's choosers; nothing when the chooser was cancelled. */
export interface PickedFiles {
  canceled: boolean;
  /** Full paths. */
  filePaths: string[];
}
