import { DatabaseBackup, FileDown, FileUp, History } from 'lucide-react';
import { useState } from 'react';
import { Button, Card, Screen, toast } from '../../ui/index.ts';
import { importSummary } from './import-summary.ts';

type Answer = { success: true } | { success: false; canceled?: boolean; error?: string } | undefined;

const savedTo = ({ path }: { path: string }) => `Saved to ${path}`;

/** Each operation runs in the core, with its own questions; here stands only what is said of its outcome. */
const operations = {
  export: {
    title: 'Configuration exported',
    run: () => coreAPI.settings.exportSystemData(),
    describe: savedTo,
  },
  import: {
    title: 'Configuration imported',
    run: () => coreAPI.settings.importSystemData(),
    describe: importSummary,
  },
  backup: { title: 'Backup saved', run: () => coreAPI.settings.backupDatabase(), describe: savedTo },
  restore: { title: 'Restore complete', run: () => coreAPI.settings.restoreDatabase(), describe: undefined },
};

type Operation = keyof typeof operations;

const runOperation = async (operation: Operation) => {
  const { title, run, describe } = operations[operation];
  try {
    const answer = (await run()) as Answer;
    if (answer?.success) {
      toast({ title, description: (describe as ((answer: Answer) => string) | undefined)?.(answer) });
    } else if (!answer?.canceled) {
      toast({ title: `${title} failed`, description: answer?.error ?? 'Unknown error', variant: 'destructive' });
    }
  } catch (error) {
    const description = error instanceof Error && error.message ? error.message : String(error);
    toast({ title: `${title} failed`, description, variant: 'destructive' });
  }
};

export const BackupScreen = () => {
  const [running, setRunning] = useState<Operation | null>(null);
  const button = (operation: Operation) => ({
    busy: running === operation,
    disabled: running !== null,
    onClick: async () => {
      setRunning(operation);
      await runOperation(operation);
      setRunning(null);
    },
  });

  return (
    <Screen
      title="Backup & Restore"
      description="Share your setup between machines, or keep a full safety copy of everything."
    >
      <Card
        title="Share Configuration"
        description={
          <>
            Exports your media library, playlists, cards, custom patterns, card themes, sound effects, promos, venues,
            game history, Player Pass data (without email addresses) and all settings as a shareable file. Your account
            is never included. Importing replaces the current configuration on this machine, except card themes: the
            imported themes are added, and the ones already here are kept.
          </>
        }
      >
        <div className="flex flex-wrap gap-3">
          <Button look="main" icon={FileUp} {...button('export')}>
            Export Configuration
          </Button>
          <Button icon={FileDown} {...button('import')}>
            Import Configuration
          </Button>
        </div>
        <p className="mt-4 text-muted">
          Media files themselves aren't bundled — after importing, copy any listed files into your media library folder.
        </p>
      </Card>
      <Card
        title="Backup & Restore"
        description="Saves a complete snapshot of everything to a destination you choose — an external drive, thumb drive, or anywhere on this computer. Restoring replaces all current data with the backup and restarts the app."
      >
        <div className="flex flex-wrap gap-3">
          <Button look="main" icon={DatabaseBackup} {...button('backup')}>
            Back Up Now
          </Button>
          <Button icon={History} {...button('restore')}>
            Restore from Backup
          </Button>
        </div>
        <p className="mt-4 text-muted">A safety copy of your current data is saved automatically before any restore.</p>
      </Card>
    </Screen>
  );
};
