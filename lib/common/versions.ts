const numbers = (version: string | null | undefined) =>
  (version || '0.0.0').split('.').map((part) => Number(part) || 0);

/** 1 when the first version is the newer, -1 when it is the older, 0 when they are equal: 8.10.0 is newer than 8.9.2. */
export const compareVersions = (first: string | null | undefined, second: string | null | undefined): -1 | 0 | 1 => {
  const [a, b] = [numbers(first), numbers(second)];
  for (let place = 0; place < Math.max(a.length, b.length); place += 1) {
    const difference = (a[place] ?? 0) - (b[place] ?? 0);
    if (difference !== 0) return difference > 0 ? 1 : -1;
  }
  return 0;
};
