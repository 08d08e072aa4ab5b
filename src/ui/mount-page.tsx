import { Tooltip } from 'radix-ui';
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import './content-rules.ts';
import './cut-text.ts';
import './focus.ts';
import './second-press.ts';
import './theme.css';
import './controls.css';
import { ToastArea } from './toast.tsx';

/** Puts a page's one component into its root element, with what every control needs around it and the toasts beside it. */
export const mountPage = (page: ReactNode) => {
  const root = document.getElementById('root');
  if (!root) throw new Error('The page has no element "root"');
  // What a screen's own boundary catches is as much for the log as what nobody catches.
  createRoot(root, { onCaughtError: reportError }).render(
    <Tooltip.Provider delayDuration={500} skipDelayDuration={200}>
      {page}
      <ToastArea />
    </Tooltip.Provider>,
  );
};
