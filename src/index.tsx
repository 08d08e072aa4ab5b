import { ConsoleApp } from './components/shell/console-app.tsx';
import { mountPage } from './ui/mount-page.tsx';

const start = () => mountPage(<ConsoleApp />);

// The first console is on the screen before the core is ready; the core then calls it in.
if ('coreAPI' in globalThis) start();
else addEventListener('core-ready', start, { once: true });
