/** A queue for work that must not overlap: each waits for the one before, whatever became of it. */
export const takeTurns = () => {
  let last: Promise<unknown> = Promise.resolve();
  return <Answer>(work: () => Promise<Answer>): Promise<Answer> => {
    const turn = last.then(work);
    last = turn.catch(() => {});
    return turn;
  };
};
