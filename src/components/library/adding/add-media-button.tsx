/*
 * Lets the host pick loose files and imports them. A click asks the core for the files, the answer
 * opens the dialog, and the paths picked there go to the core inside followImport. Its progress is
 * shared, so an import begun by another button disables this one as well.
 */
import { FilePlus } from 'lucide-react';
import { useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import { Button, toast, useOneAtATime } from '../../../ui/index.ts';
import { type Adding, onlySeen } from './add-folder-button.tsx';
import { AddMediaDialog, type MediaChoice, newMediaChoice } from './add-media-dialog.tsx';
import { mediaSummary } from './import-summary.ts';
import { LibraryFolderDialog, sayFolderUnreadable } from './library-folder-dialog.tsx';
import { followImport, sayImported, useImportProgress } from './running-import.ts';

/** Adds files that lie loose in the media library folder. */
export const AddMediaButton = ({ twin, secondary }: Adding & { secondary?: boolean }) => {
  // Covers every import that reports its progress, while running covers only the one started here
  // and shows the button as busy.
  const importing = useImportProgress() !== null;
  const [choice, setChoice] = useState<MediaChoice | null>(null);
  const [folderMissing, setFolderMissing] = useState(false);
  const [running, setRunning] = useState(false);

  const listFiles = useOneAtATime(async () => {
    const answer = await coreAPI.dialogs.listMediaToAdd();
    // An empty list still opens the dialog, which then explains that there are no files.
    if (answer.success) setChoice(newMediaChoice(answer.files));
    else if (answer.reason === 'no-library') setFolderMissing(true);
    else sayFolderUnreadable(answer.message);
  });

  const add = (paths: readonly string[]) => {
    // Closes the dialog before the import starts, so it does not stay open while files are added.
    setChoice(null);
    setRunning(true);
    followImport(paths.length, async () => {
      try {
        const answer = await coreAPI.videos.add(paths);
        // Busy is an ordinary answer and not an error: the core is still adding songs, so there
        // are no counts to sum up.
        if (!answer.busy) sayImported(mediaSummary(answer));
        else toast({ title: 'Songs are still being added', description: answer.message, variant: 'destructive' });
      } catch (error) {
        // Caught inside the job, so a failed call ends in a message and running is still reset
        // afterwards.
        toast({ title: 'Could not add the files', description: errorMessage(error), variant: 'destructive' });
      }
    }).finally(() => setRunning(false));
  };

  return (
    <>
      <Button
        {...onlySeen(twin)}
        look={secondary ? 'secondary' : 'main'}
        icon={FilePlus}
        busy={running}
        disabled={importing}
        onClick={listFiles}
      >
        Add Media
      </Button>
      <AddMediaDialog choice={choice} onChange={setChoice} onAdd={add} />
      <LibraryFolderDialog action="Add Media" open={folderMissing} onClose={() => setFolderMissing(false)} />
    </>
  );
};
