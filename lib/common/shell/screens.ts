/** A screen as Screen Check shows it. */
export interface DisplaySummary {
  id: number;
  label: string;
  /** The computer's own built-in screen. */
  internal: boolean;
  width: number;
  height: number;
  bounds: { x: number; y: number; width: number; height: number };
}

/** The screen the host chose for the room; the label is the system's own, and may be empty. */
export interface VenueChoice {
  id: number;
  label: string;
}

/**
 * "single": there is no second screen.
 * "mirrored": every other screen shows what the console's does.
 * "console-on-tv": the game would land on the laptop, over nothing; the console has to move there first.
 * "chosen-missing", "chosen-console": the host's choice cannot be used now, so the automatic one is.
 */
export type VenueVerdict = 'single' | 'mirrored' | 'ok' | 'console-on-tv' | 'chosen-missing' | 'chosen-console';

export interface ScreenCheckReport {
  platform: string;
  displays: DisplaySummary[];
  console: DisplaySummary | null;
  verdict: VenueVerdict;
  /** The screen that the room sees. */
  display: DisplaySummary | null;
  /** Where the console should move to. */
  laptop: DisplaySummary | null;
  /** Null for the automatic choice. */
  chosen: VenueChoice | null;
  gameWindowOpen: boolean;
  gameWindowDisplayId: number | null;
  gameWindowFullScreen: boolean;
}

export type ScreenTestAnswer = { success: true; label: string } | { success: false; verdict: VenueVerdict };
export type WindowMoveAnswer =
  { success: boolean; report: ScreenCheckReport } | { success: false; verdict: VenueVerdict };
