import { ConsoleApp } from './components/shell/console-app.tsx';
import { mountPage } from './ui/mount-page.tsx';

// Read while the core starts: the first text on the screen does not wait for its letters.
for (const font of ['1rem "Atkinson Hyperlegible Next"', '1rem "Barlow Condensed"']) document.fonts.load(font, 'A0');

const start = () => mountPage(<ConsoleApp />);

// The first console is on the screen before the core is ready; the core then calls it in.
if ('coreAPI' in globalThis) start();
else addEventListener('core-ready', start, { once: true });
