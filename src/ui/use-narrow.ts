import { useSyncExternalStore } from 'react';

const narrow = () => matchMedia('(width < 75rem)');

const follow = (onChange: () => void) => {
  const window = narrow();
  window.addEventListener('change', onChange);
  return () => window.removeEventListener('change', onChange);
};

/** Whether the window has no room for everything, so that what matters least gives way. */
export const useNarrow = () => useSyncExternalStore(follow, () => narrow().matches);
