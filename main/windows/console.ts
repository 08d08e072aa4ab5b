import { sharedRun } from '../../lib/common/shared-run.ts';
import { databaseLabel } from '../../lib/shell/database-file.ts';
import { DB_FILE_NAME } from '../database/file.ts';
import { announce } from '../events.ts';
import { type AppWindow, desktop, showMessageBox } from '../shell/index.ts';
import { consolePage } from './pages.ts';

let open: AppWindow | null = null;
let started = false;
/** What a launch for another database wanted before there was a console to say so in. */
let pendingOtherDatabase = '';

/** The console, while it is open. */
export const mainWindow = (): AppWindow | null => open;

/** Whether the console has ever been made. Before that, start-up alone makes it. */
export const mainWindowStarted = (): boolean => started;

export const createMainWindow = sharedRun(async () => {
  started = true;
  const window = await desktop.open({ url: consolePage('index'), bridge: 'console', state: 'maximized' });
  open = window;
  const pageGone = () => announce('console-page-gone');
  window.on('loading', pageGone).on('crashed', pageGone);
  window.once('closed', () => {
    if (open === window) open = null;
    pageGone();
    // Without it the room would watch a game that nobody hears or steers. The application ends with its last window.
    desktop.closeAll();
  });
  const wanted = pendingOtherDatabase;
  pendingOtherDatabase = '';
  if (wanted) window.once('loaded', () => tellOtherDatabaseOpen(wanted));
});

/** Tells the host that the copy they started wants another database than the one that is open. */
export const tellOtherDatabaseOpen = (wanted: string) => {
  if (!open) {
    pendingOtherDatabase = wanted;
    return;
  }
  showMessageBox(open, {
    type: 'info',
    title: 'Tavelo Bingo is already open',
    message: `Tavelo Bingo is already open with the ${databaseLabel(DB_FILE_NAME)} database.`,
    detail: `To use the ${databaseLabel(wanted)} database, quit Tavelo Bingo first, then open it again that way.`,
    buttons: ['OK'],
  });
};
