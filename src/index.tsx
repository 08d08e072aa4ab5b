import { ConsoleApp } from './components/shell/console-app.tsx';
import { mountPage } from './ui/mount-page.tsx';

mountPage(<ConsoleApp />);
