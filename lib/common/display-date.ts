let format: Intl.DateTimeFormat | undefined;

/** A stored date ("2025-03-09") or moment as the console writes dates; as it stands when it is neither. */
export const formatDisplayDate = (stored: string): string => {
  const date = new Date(/^\d{4}-\d\d-\d\d$/.test(stored) ? `${stored}T00:00` : stored);
  if (Number.isNaN(date.getTime())) return stored;
  // Made with the first date, not with the page: it takes as long as drawing the console's frame.
  format ??= new Intl.DateTimeFormat('en-AU', { day: 'numeric', month: 'short', year: 'numeric' });
  return format.format(date);
};

let timeFormat: Intl.DateTimeFormat | undefined;

/** A stored moment with its time of day. */
export const formatDisplayTime = (stored: string): string => {
  const date = new Date(stored);
  if (Number.isNaN(date.getTime())) return stored;
  timeFormat ??= new Intl.DateTimeFormat('en-AU', { dateStyle: 'medium', timeStyle: 'short' });
  return timeFormat.format(date);
};
