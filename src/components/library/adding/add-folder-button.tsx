/*
 * Takes the host from a button through two dialogs to a running import of whole folders. The state
 * that is set decides which dialog shows: choice opens the folder list, plan opens the
 * confirmation, and folderMissing opens the dialog about the library folder. The core is asked
 * three times, to list the folders, to describe the picked ones and to add them. The import runs
 * through followImport, whose progress is shared with other buttons by useImportProgress.
 */
import { useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { FolderDescription } from '../../../../lib/common/library/media-folders.ts';
import { Button, Tooltip, toast, useOneAtATime } from '../../../ui/index.ts';
import { AddFolderDialog, ConfirmFoldersDialog, type FolderChoice, type FolderPlan } from './add-folder-dialogs.tsx';
import { folderSummary } from './import-summary.ts';
import { LibraryFolderDialog, sayFolderUnreadable } from './library-folder-dialog.tsx';
import { followImport, sayImported, useImportProgress } from './running-import.ts';

const sayNotAdded = (description: string) =>
  toast({ title: 'Could not add the folders', description, variant: 'destructive' });

/** Playlists are made unless every folder with songs has one of its name already. */
const wantsPlaylists = (folders: readonly FolderDescription[]): boolean => {
  // Folders without songs have no say. With A (5 files, playlist exists) and B (0 files, none) the
  // answer is false; give B one file and it is true. If no folder has songs, the answer is true.
  const withSongs = folders.filter(({ files }) => files > 0);
  return withSongs.length === 0 || withSongs.some(({ playlistExists }) => !playlistExists);
};

export interface Adding {
  /** Another button like it is in the screen's header: this one is for the eye and the mouse alone. */
  twin?: boolean;
}

/** Keeps the keyboard and who listens from meeting one button twice. */
export const onlySeen = (twin: boolean | undefined) => (twin ? { 'aria-hidden': true, tabIndex: -1 } : {});

/** Adds whole folders of the media library folder, with a playlist of each when the host wants them. */
export const AddFolderButton = ({ twin }: Adding) => {
  // True during an import started elsewhere too, and it disables the button; running marks only an
  // import begun by this one.
  const importing = useImportProgress() !== null;
  const [choice, setChoice] = useState<FolderChoice | null>(null);
  const [plan, setPlan] = useState<FolderPlan | null>(null);
  const [folderMissing, setFolderMissing] = useState(false);
  const [running, setRunning] = useState(false);

  // Nothing is ticked at first. A missing library folder gets its own dialog, any other failure a
  // message.
  const listFolders = useOneAtATime(async () => {
    const answer = await coreAPI.dialogs.listMediaFoldersToAdd();
    if (answer.success) setChoice({ folders: answer.folders, truncated: answer.truncated, ticked: new Set() });
    else if (answer.reason === 'no-library') setFolderMissing(true);
    else sayFolderUnreadable(answer.message);
  });

  const describe = async (picked: readonly string[]) => {
    // The list closes before the folders are read, so the failure message below tells how to get
    // it back.
    setChoice(null);
    const { canceled, folders } = await coreAPI.dialogs.selectMediaFolders(picked);
    if (canceled || folders.length === 0) {
      const description = 'Click Add Folder to see the list again.';
      toast({ title: 'Those folders could not be read', description, variant: 'destructive' });
      return;
    }
    // This is only the starting value of the tick box; the host can change it in the confirmation.
    setPlan({ folders, createPlaylists: wantsPlaylists(folders) });
  };

  const add = ({ folders, createPlaylists }: FolderPlan) => {
    setPlan(null);
    setRunning(true);
    // Files expected over all folders, handed to followImport as the total: 12 and 30 give 42.
    const total = folders.reduce((sum, { files }) => sum + files, 0);
    const paths = folders.map(({ folder }) => folder);
    followImport(total, async () => {
      try {
        const answer = await coreAPI.videos.addFolders(paths, { createPlaylists });
        if (answer.success) sayImported(folderSummary(answer, paths.length));
        else sayNotAdded(answer.message);
      } catch (error) {
        // A rejected call is turned into a message inside the job, in the same form as a refusal
        // by the core.
        sayNotAdded(errorMessage(error));
      }
    }).finally(() => setRunning(false));
  };

  return (
    <>
      <Tooltip text="Add playlist folders that are inside your media library folder" side="bottom">
        <Button {...onlySeen(twin)} busy={running} disabled={importing} onClick={listFolders}>
          Add Folder
        </Button>
      </Tooltip>
      <AddFolderDialog choice={choice} onChange={setChoice} onNext={describe} />
      <ConfirmFoldersDialog plan={plan} onChange={setPlan} onAdd={add} />
      <LibraryFolderDialog action="Add Folder" open={folderMissing} onClose={() => setFolderMissing(false)} />
    </>
  );
};
