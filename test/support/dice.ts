/** Numbers from 0 to 1 that are the same for the same seed. */
export const dice = (seed: number) => () => {
  seed = (seed * 48271) % 2147483647;
  return seed / 2147483647;
};

/** For tests that try another moment in each run, and name this number where they fail: `SEED=12345 npm test -- FILE`. */
export const seed = Number(process.env.SEED) || 1 + Math.floor(Math.random() * 1e6);
