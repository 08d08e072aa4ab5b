/**
 * A notification whose answer is outstanding. It is kept through a restart: sent again as it was, under the same id, it never
 * goes out twice.
 */
export interface PendingNotification {
  requestId: string;
  /** Empty for all venues. */
  venueId: string;
  body: string;
  at: string;
}

const KEY = 'pushBroadcastPending';

export const readPending = (): PendingNotification | null => {
  try {
    const stored = JSON.parse(localStorage.getItem(KEY) ?? 'null');
    if (typeof stored?.requestId !== 'string' || typeof stored.body !== 'string') return null;
    return { ...stored, venueId: String(stored.venueId ?? '') };
  } catch {
    return null;
  }
};

export const storePending = (pending: PendingNotification | null) => {
  try {
    if (pending) localStorage.setItem(KEY, JSON.stringify(pending));
    else localStorage.removeItem(KEY);
  } catch {
    // It is then known until the dialog closes.
  }
};
