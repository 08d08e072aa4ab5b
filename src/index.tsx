import { ConsoleApp } from './components/shell/console-app.tsx';
import { initTheme } from './components/shell/ui-theme-store.ts';
import { mountPage } from './ui/mount-page.tsx';

const start = () => mountPage(<ConsoleApp />);

// The first console is on the screen, in the host's own look, before the core is ready; the core then calls it in.
initTheme();
if ('coreAPI' in globalThis) start();
else addEventListener('core-ready', start, { once: true });
