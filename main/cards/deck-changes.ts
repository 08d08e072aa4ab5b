const listeners: (() => void)[] = [];

/** Calls `listener` after every new deck and every written card PDF. It must neither throw nor take long. */
export const onDeckChange = (listener: () => void) => {
  listeners.push(listener);
};

export const deckChanged = () => {
  for (const listener of listeners) listener();
};
