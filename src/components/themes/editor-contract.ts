import type { ReactNode } from 'react';

/** What the Card Themes page gives the editor of either side. */
export interface EditorProps {
  /** Opened if it is still there; else the side's own default. */
  readonly themeId: string | null;
  readonly onThemeChange: (id: string) => void;
  /** Whether there are changes that are not saved. */
  readonly onDirtyChange: (unsaved: boolean) => void;
  readonly modeSwitch: ReactNode;
  readonly libraryButton: (busy: boolean) => ReactNode;
}

export const DISCARD_QUESTION = 'This theme has changes that are not saved. Discard them?';
