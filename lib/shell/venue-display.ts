import type { DisplaySummary, VenueChoice, VenueVerdict } from '../common/shell/screens.ts';

/** A screen as the system reports it. */
export interface ConnectedDisplay {
  id: number;
  label?: string;
  internal?: boolean;
  bounds?: { x: number; y: number; width: number; height: number };
}

export interface VenuePick {
  displays: DisplaySummary[];
  console: DisplaySummary | null;
  verdict: VenueVerdict;
  display: DisplaySummary | null;
  laptop?: DisplaySummary;
}

const NOWHERE = { x: 0, y: 0, width: 0, height: 0 };

const summary = ({ id, label, internal = false, bounds = NOWHERE }: ConnectedDisplay): DisplaySummary => ({
  id,
  label: label || (internal ? 'Built-in display' : 'External display'),
  internal,
  width: bounds.width,
  height: bounds.height,
  bounds,
});

const overlap = (a: typeof NOWHERE, b: typeof NOWHERE) =>
  Math.max(0, Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x)) *
  Math.max(0, Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y));

/** Whether two screens stand in the same place, and so show the same. */
export const isMirrored = ({ bounds }: DisplaySummary, other: DisplaySummary | null): boolean =>
  !!other && overlap(bounds, other.bounds) > 0;

/**
 * Which screen the room sees: one that the console is not on, the host's own choice first, then an external screen, then a
 * built-in one.
 */
export const pickVenueDisplay = (
  connected: readonly ConnectedDisplay[],
  consoleDisplayId: number | null,
  choice: VenueChoice | null,
): VenuePick => {
  const displays = connected.map(summary);
  const console = displays.find(({ id }) => id === consoleDisplayId) ?? displays[0] ?? null;
  const others = displays.filter((display) => display !== console && !isMirrored(display, console));
  const automatic = others.find(({ internal }) => !internal) ?? others[0];
  if (!automatic) return { displays, console, verdict: displays.length > 1 ? 'mirrored' : 'single', display: null };

  const chosen = choice && displays.find(({ id }) => id === choice.id);
  if (chosen && others.includes(chosen)) return { displays, console, verdict: 'ok', display: chosen };
  if (!console?.internal && automatic.internal) {
    return { displays, console, verdict: 'console-on-tv', display: automatic, laptop: automatic };
  }
  const verdict = chosen ? 'chosen-console' : choice ? 'chosen-missing' : 'ok';
  return { displays, console, verdict, display: automatic };
};

/** What is stored of the host's choice; anything but a record with an id means the automatic choice. */
export const parseVenueChoice = (stored: string | null | undefined): VenueChoice | null => {
  try {
    const choice = JSON.parse(stored || 'null');
    return choice?.id == null ? null : { id: choice.id, label: choice.label ?? '' };
  } catch {
    return null;
  }
};

/** The screen that holds most of a rectangle; none when it lies outside them all. */
export const displayUnder = <Display extends { bounds: typeof NOWHERE }>(
  displays: readonly Display[],
  rectangle: typeof NOWHERE,
): Display | undefined =>
  displays
    .filter(({ bounds }) => overlap(bounds, rectangle) > 0)
    .toSorted((a, b) => overlap(b.bounds, rectangle) - overlap(a.bounds, rectangle))[0];
