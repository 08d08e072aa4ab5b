/** What benches measure with. */
export const median = (times: readonly number[]): number =>
  times.toSorted((a, b) => a - b)[times.length >> 1] ?? Number.NaN;

/** In milliseconds. */
export const timeOf = async (work: () => unknown): Promise<number> => {
  const begun = performance.now();
  // Work that returns no promise can be timed too; if it fails, the error passes on without a
  // time.
  await work();
  return performance.now() - begun;
};
