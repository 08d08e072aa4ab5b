/*
 * Mounts the window of bingo calls as its own page.
 */
import { BingoCallsWindow } from './components/phone-game/bingo-calls/bingo-calls-window.tsx';
import { mountPage } from './ui/mount-page.tsx';

mountPage(<BingoCallsWindow />);
