/*
 * Draws the app's version and author, and below them the update status with one control that
 * changes with the update step. A single state feeds both: updater events and the answer to a
 * manual check are written into it, and the helpers in update-state.ts decide what may replace
 * what. Since the events are listened to whoever asked for the download, one started elsewhere in
 * the app shows here too.
 */
import { Download, RefreshCw, RotateCw } from 'lucide-react';
import { useEffect, useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { ApplicationInfo } from '../../../lib/common/system/application-info.ts';
import logo from '../../tavelo-bingo.png';
import { Button, Card, ProgressBar, Screen } from '../../ui/index.ts';
import { checked, downloading, statusLine, type UpdateState, unlessDownloading } from './update-state.ts';

const useUpdateState = () => {
  // The state lives only as long as the screen. Opened in the middle of a download, it begins at
  // idle and catches up with the next progress event.
  const [updateState, setUpdateState] = useState<UpdateState>({ step: 'idle' });

  useEffect(() => {
    const { updater } = coreAPI;
    // Each subscription returns its own stop function, and the cleanup calls them all, so leaving
    // and reopening the screen does not pile up listeners. The "not available" event goes through
    // unlessDownloading because it can arrive while a download is already showing.
    const stops = [
      updater.onUpdateAvailable((information) => setUpdateState({ step: 'available', version: information?.version })),
      updater.onUpdateNotAvailable(() => setUpdateState(unlessDownloading({ step: 'up-to-date' }))),
      updater.onDownloadProgress((progress) => setUpdateState(downloading(progress?.percent))),
      updater.onUpdateDownloaded(() => setUpdateState({ step: 'downloaded' })),
      updater.onError((message) => setUpdateState({ step: 'error', message })),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, []);

  const check = async () => {
    setUpdateState({ step: 'checking' });
    // A rejected call is turned into the same { error } shape that checked already handles, so the
    // state cannot stay stuck at "checking" after a failure.
    const answer = await coreAPI.updater.check().catch((error) => ({ error: errorMessage(error) }));
    // unlessDownloading returns an updater function, so it judges the state at the moment of
    // writing. A progress event that came in during the await therefore wins over this answer.
    setUpdateState(unlessDownloading(checked(answer)));
  };

  const download = () => {
    // Shows the bar at 0% at once, without waiting for the first progress event. From here on only
    // events move the state, to a new percentage, to "downloaded" or to an error.
    setUpdateState(downloading());
    coreAPI.updater.download();
  };

  return { updateState, check, download };
};

const Updates = () => {
  const { updateState, check, download } = useUpdateState();
  const button = () => {
    // The default covers idle, up-to-date, no-feed and error, the steps from which a check can be
    // started. A running or finished download offers no check button.
    switch (updateState.step) {
      case 'downloading':
        return <ProgressBar percent={updateState.percent} label="Download" />;
      case 'available':
        return (
          <Button look="main" icon={Download} onClick={download}>
            Download Update
          </Button>
        );
      case 'downloaded':
        return (
          <Button look="main" icon={RotateCw} onClick={() => coreAPI.updater.restart()}>
            Restart & Install
          </Button>
        );
      case 'checking':
        return <Button busy>Checking…</Button>;
      default:
        return (
          <Button icon={RefreshCw} onClick={check}>
            Check for Updates
          </Button>
        );
    }
  };
  return (
    <div className="mt-5 flex flex-col gap-4 border-line border-t pt-5">
      <p role="status" className="wrap-anywhere select-text empty:hidden">
        {statusLine(updateState)}
      </p>
      <div>{button()}</div>
    </div>
  );
};

export const AboutScreen = () => {
  // Stays null until the answer comes, and after a failed call too; the version then reads "—" and
  // the author is left out.
  const [appInfo, setAppInfo] = useState<ApplicationInfo | null>(null);

  useEffect(() => {
    coreAPI.system.getAppInfo().then(setAppInfo, console.error);
  }, []);

  const author = appInfo?.author;
  return (
    <Screen title="About" description="App version and updates">
      <Card className="max-w-3xl">
        <div className="flex items-center gap-5">
          <img src={logo} alt="Tavelo Bingo" className="size-24" />
          <div className="min-w-0 select-text">
            <h2 className="font-display text-title">Tavelo Bingo</h2>
            <p className="text-lead">Version {appInfo?.version ?? '—'}</p>
            {appInfo?.releaseDate && <p className="text-muted">Released {appInfo.releaseDate}</p>}
          </div>
        </div>
        <div className="mt-5 select-text text-muted">
          {author && (
            <p>
              {author.name}
              {author.email && (
                <>
                  {' · '}
                  <a href={`mailto:${author.email}`} className="text-accent-ink underline underline-offset-4">
                    {author.email}
                  </a>
                </>
              )}
            </p>
          )}
          <p>© Tavelo. All rights reserved.</p>
        </div>
        <Updates />
      </Card>
    </Screen>
  );
};
