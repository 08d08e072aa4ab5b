/** What one tab remembers. A refused store reads as nothing. */
export const tabStore = {
  get(key: string): string | null {
    try {
      return sessionStorage.getItem(key);
    } catch {
      return null;
    }
  },
  set(key: string, value: string) {
    try {
      sessionStorage.setItem(key, value);
    } catch {
      // The tab plays on without it.
    }
  },
  remove(...keys: string[]) {
    try {
      for (const key of keys) sessionStorage.removeItem(key);
    } catch {
      // There was nothing to read either.
    }
  },
};
