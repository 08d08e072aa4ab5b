import { ComingScreen } from './components/shell/coming-screen.tsx';
import { mountPage } from './ui/mount-page.tsx';

mountPage(<ComingScreen title="Bingo Calls" />);
