/**
 * What the pages remember across a reload. Nothing here throws: where the phone refuses its store, a value lives as long as
 * the page.
 */
const memoryStore = new Map<string, string>();
/** Keys whose last change did not reach the phone's store: what is there is older than what is in memory. */
const memoryOnly = new Set<string>();

/** Whether the change reached the phone's store. */
const change = (key: string, apply: () => void): boolean => {
  try {
    apply();
    memoryOnly.delete(key);
  } catch {
    memoryOnly.add(key);
  }
  return !memoryOnly.has(key);
};

export const storage = {
  get(key: string): string | null {
    const remembered = memoryStore.get(key) ?? null;
    if (memoryOnly.has(key)) return remembered;
    try {
      return localStorage.getItem(key) ?? remembered;
    } catch {
      return remembered;
    }
  },

  set(key: string, value: string): boolean {
    memoryStore.set(key, value);
    return change(key, () => localStorage.setItem(key, value));
  },

  remove(key: string): boolean {
    memoryStore.delete(key);
    return change(key, () => localStorage.removeItem(key));
  },
};
