import { lazy } from 'react';
import { Screen } from '../../ui/index.ts';

const NotOpened = () => (
  <Screen title="User Guide" headless>
    <p className="text-muted">The user guide could not be opened. Restart Tavelo Bingo and try again.</p>
  </Screen>
);

/** The guide's code and its chapters come with the first visit. What could not be loaded then is not tried again. */
export const LazyUserGuide = lazy(async () => {
  try {
    return { default: (await import('./user-guide.tsx')).UserGuide };
  } catch {
    return { default: NotOpened };
  }
});
