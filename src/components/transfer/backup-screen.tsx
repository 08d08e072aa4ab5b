/*
 * Offers four operations of the core, two to a card, and tells how each one ended. A press marks
 * its operation as running, calls the core through `operations`, and frees the buttons when
 * `report` has shown a toast or kept quiet. Since that one state serves both cards, a backup also
 * blocks an import.
 */
import { DatabaseBackup, FileDown, FileUp, History } from 'lucide-react';
import { useState } from 'react';
import type { Canceled, Failed } from '../../../lib/common/answers.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { Button, Card, Screen, toast } from '../../ui/index.ts';
import { importSummary } from './import-summary.ts';

/** Waits for an operation of the core and tells the host its outcome; what they called off themselves needs no word. */
const report = async <Done extends { success: true }>(
  title: string,
  operation: Promise<Done | Canceled | Failed | undefined>,
  describe?: (done: Done) => string,
) => {
  // An answer of undefined ends here too, as "Unknown error": it shows neither success nor a
  // cancellation.
  const fail = (description: string) => toast({ title: `${title} failed`, description, variant: 'destructive' });
  try {
    const answer = await operation;
    if (answer?.success) toast({ title, description: describe?.(answer) });
    else if (!answer?.canceled) fail(answer?.error ?? 'Unknown error');
  } catch (error) {
    // Falls back to the thrown value as text when `errorMessage` gives an empty string. Nothing is
    // thrown on, so a rejected call still lets the button handler go on to its last step.
    fail(errorMessage(error) || String(error));
  }
};

/**
 * Serves export and backup, whose answers both carry a path: "/media/stick/night.db" becomes
 * "Saved to /media/stick/night.db".
 */
const savedTo = ({ path }: { path: string }) => `Saved to ${path}`;

/** Each runs in the core, with its own questions. */
const operations = {
  // The entries are functions because the core starts work as soon as it is called; a bare promise
  // here would start it when the module loads.
  export: () => report('Configuration exported', coreAPI.settings.exportSystemData(), savedTo),
  import: () => report('Configuration imported', coreAPI.settings.importSystemData(), importSummary),
  backup: () => report('Backup saved', coreAPI.settings.backupDatabase(), savedTo),
  // Without a describing function, the toast for a success has a title and no text.
  restore: () => report('Restore complete', coreAPI.settings.restoreDatabase()),
};

/**
 * Taken from the keys, so a new entry above can be given to `button` without a second list to keep
 * in step.
 */
type Operation = keyof typeof operations;

export const BackupScreen = () => {
  const [running, setRunning] = useState<Operation | null>(null);
  // While `running` is "backup", the backup button alone is busy but all four are disabled. At
  // null, none is either.
  const button = (operation: Operation) => ({
    busy: running === operation,
    disabled: running !== null,
    onClick: async () => {
      setRunning(operation);
      // `report` settles only after the core has answered, so the buttons stay disabled for the
      // whole operation, including the time the host spends on the core's own questions.
      await operations[operation]();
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
