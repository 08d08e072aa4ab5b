type Answer = (answer: unknown) => void;

/**
 * Reads what a phone sent with an event. Its data may be anything: no record counts as an empty one, and the answer
 * function is whatever function stands last.
 */
export const phoneArgs = (args: readonly unknown[]): { data: Record<string, unknown>; answer: Answer | null } => {
  const [first] = args;
  const last = args.at(-1);
  const isRecord = typeof first === 'object' && first !== null && !Array.isArray(first);
  return {
    data: isRecord ? (first as Record<string, unknown>) : {},
    answer: typeof last === 'function' ? (last as Answer) : null,
  };
};
