import { useEffect } from 'react';
import type { UpdateInformation } from '../../../lib/common/updates/updates.ts';
import { formatDisplayDate, isToastShown, type ToastOptions, toast } from '../../ui/index.ts';
import { playEngine } from '../play/play-engine.ts';

/** Once for each load of the page, however often the frame comes and goes: a download goes on while nobody is signed in. */
let started = false;

/** The toast of the download that was started here. */
let downloadToast: string | number | null = null;

const say = (options: ToastOptions) => toast({ ...options, stays: true });

const sayDownloading = (description: string) =>
  say({ ...(downloadToast !== null && { id: downloadToast }), title: 'Downloading update', description });

const download = () => {
  coreAPI.updater.download();
  downloadToast = sayDownloading('Starting… you can keep working.');
};

const offer = (update: UpdateInformation | null | undefined) => {
  const version = update?.version ? `Version ${update.version}` : 'A new version';
  const released = update?.releaseDate ? `\nReleased ${formatDisplayDate(update.releaseDate)}` : '';
  say({
    title: 'Update available',
    description: version + released,
    action: [
      { label: 'Update', spoken: `Download and install ${version}`, onClick: download },
      { label: 'Later', spoken: 'Dismiss this update notice', onClick: () => {} },
    ],
  });
};

/** Players who have joined on their phones before the first song would be sent home. */
const isGameRunning = async () => playEngine.isGameStarted || (await coreAPI.digital.isActive());

const restart = async () => {
  if (!(await isGameRunning())) return coreAPI.updater.restart();
  say({
    title: 'Not while a game is running',
    description: 'The update installs by itself next time you close the app.',
  });
};

const check = async () => {
  try {
    const answer = await coreAPI.updater.check();
    if ('available' in answer && answer.available) offer(answer.info);
  } catch (error) {
    console.error('Update check failed:', error);
  }
};

const start = () => {
  if (started) return;
  started = true;
  coreAPI.updater.onDownloadProgress(({ percent }) => {
    // A host who closed the toast hears of the download again when it is done.
    if (downloadToast === null || !isToastShown(downloadToast)) return;
    sayDownloading(`${Math.min(100, Math.max(0, Math.round(percent ?? 0)))}% — you can keep working.`);
  });
  coreAPI.updater.onUpdateDownloaded(() => {
    if (downloadToast === null) return;
    say({
      id: downloadToast,
      title: 'Update ready to install',
      description: 'Tavelo Bingo will close and reopen.',
      action: { label: 'Restart now', spoken: 'Restart now to finish installing the update', onClick: restart },
    });
  });
  coreAPI.updater.onError((message) => {
    if (downloadToast === null) return;
    say({
      id: downloadToast,
      title: 'Update failed',
      description: message || 'The download did not finish.',
      variant: 'destructive',
    });
    downloadToast = null;
  });
  check();
};

/** Offers a newer version and follows its download, in toasts alone. */
export const UpdateNotifier = () => {
  useEffect(start, []);
  return null;
};
