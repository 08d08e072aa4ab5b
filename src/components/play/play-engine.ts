/** The console's one playback controller, whatever screen is shown. No game can be started yet. */
export const playEngine: {
  readonly isGameStarted: boolean;
  readonly gameHistoryId: string | null;
  loadClipSettings(): Promise<void>;
} = { isGameStarted: false, gameHistoryId: null, loadClipSettings: async () => {} };
