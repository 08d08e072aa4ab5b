/** Work that never runs twice at once: whoever asks for it while it is under way shares its outcome. */
export const sharedRun = <Answer>(work: () => Promise<Answer>): (() => Promise<Answer>) => {
  let running: Promise<Answer> | null = null;
  return () => {
    running ??= work().finally(() => {
      running = null;
    });
    return running;
  };
};
