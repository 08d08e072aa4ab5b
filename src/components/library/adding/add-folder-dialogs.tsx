/*
 * The two dialogs of adding folders: one to tick folders in a list, one to confirm them and decide
 * about playlists. Neither keeps the choice itself. Each gets it as a value that is null when
 * closed, and reports a changed copy, or null to close, through onChange. The first hands on the
 * picked folders, the second the whole plan. Folders are identified by their folder value
 * throughout, since names can repeat.
 */
import clsx from 'clsx';
import { Folder } from 'lucide-react';
import { counted } from '../../../../lib/common/counted.ts';
import type { FolderDescription, FolderToAdd } from '../../../../lib/common/library/media-folders.ts';
import { Button, Checkbox, Dialog, useLastValue } from '../../../ui/index.ts';
import { TickTable, tickTableHeight } from '../tick-table.tsx';
import { PickDialog } from './pick-dialog.tsx';

/** The folders of the library, and which of them the host has picked so far. */
export interface FolderChoice {
  /**
   * Includes folders without songs, which are shown faded and locked.
   */
  readonly folders: readonly FolderToAdd[];
  /** The library holds more folders than are listed. */
  readonly truncated: boolean;
  /**
   * Holds folder values, not names, so two folders of one name are ticked separately.
   */
  readonly ticked: ReadonlySet<string>;
}

const NO_FOLDERS =
  'No folder inside your media library folder holds MP4 or MP3 files. Put your playlist folders inside it, then click Add Folder again. Songs that sit loose in the media library folder are added with Add Media.';

export const AddFolderDialog = ({
  choice: current,
  onChange,
  onNext,
}: {
  /** The dialog is open while there is one. */
  choice: FolderChoice | null;
  /**
   * Gets null when the dialog is closed, otherwise a whole new choice, never a part of one.
   */
  onChange: (choice: FolderChoice | null) => void;
  onNext: (folders: readonly string[]) => void;
}) => {
  // The contents are drawn from this value while open follows current, so the rows do not vanish
  // the moment the choice becomes null. It is null only when there is nothing to draw yet.
  const choice = useLastValue(current);
  if (!choice) return null;
  const { folders, truncated, ticked } = choice;
  // The folders that "Select all" may tick and counts. With A (3 songs), B (0) and C (5) it holds
  // A and C, and the label says 2.
  const withSongs = new Set(folders.filter(({ files }) => files > 0).map(({ folder }) => folder));
  // Compares with the folders that have songs, as the locked ones could never be ticked. Once A
  // and C are both ticked, the next click on the box clears everything.
  const allTicked = withSongs.isSubsetOf(ticked);
  const tick = (ticked: ReadonlySet<string>) => onChange({ ...choice, ticked });
  // The picked folders go on in the order of the list, not the order of ticking. Rows are indented
  // by depth: depth 1 sits at the edge, depth 3 at 2.5rem.
  return (
    <PickDialog
      open={current !== null}
      onClose={() => onChange(null)}
      title="Add Folder"
      description="The folders inside your media library folder that hold MP4 or MP3 files. Tick the ones to add."
      nothing={withSongs.size === 0 && NO_FOLDERS}
      next="Next"
      disabled={ticked.size === 0}
      onNext={() => onNext(folders.map(({ folder }) => folder).filter((folder) => ticked.has(folder)))}
    >
      <div className="flex flex-col" style={tickTableHeight(folders.length)}>
        <TickTable
          label="Folders"
          head={
            <Checkbox
              className="align-top text-body"
              checked={allTicked}
              onChange={() => tick(allTicked ? new Set() : withSongs)}
              label={`Select all folders (${withSongs.size})`}
            />
          }
          rows={folders}
          rowId={({ folder }) => folder}
          rowName={({ folder }) => folder}
          ticked={ticked}
          onTick={tick}
          isLocked={({ files }) => files === 0}
        >
          {({ folder, name, depth, files }) => (
            <span
              title={folder}
              className={clsx('flex min-w-0 flex-1 items-center gap-3', files === 0 && 'opacity-60')}
              style={{ paddingLeft: `${(depth - 1) * 1.25}rem` }}
            >
              <Folder aria-hidden className="size-5 shrink-0 text-muted" />
              <span className="truncate">{name}</span>
              <span className="ml-auto shrink-0 text-muted">{files ? counted(files, 'song') : 'No songs'}</span>
            </span>
          )}
        </TickTable>
      </div>
      {truncated && (
        <p className="mt-3 text-warning-ink">
          Your media library folder holds too many folders to list them all. Choose a smaller media library folder in
          Settings to see the rest.
        </p>
      )}
    </PickDialog>
  );
};

/** What the host is about to add. */
export interface FolderPlan {
  /**
   * Can contain folders with no files; they are shown with a warning colour and get no playlist
   * note.
   */
  readonly folders: readonly FolderDescription[];
  readonly createPlaylists: boolean;
}

/**
 * Tells the host only about a playlist name that differs from what they would expect; null leaves
 * the line empty.
 */
const playlistNote = ({ name, playlistExists, newPlaylistName }: FolderDescription): string | null => {
  // Comes before the comparison of names, so a clash with an existing playlist is explained as
  // that and not as a clash between picked folders.
  if (playlistExists)
    return `You already have a playlist called “${name}”. A new one will be called “${newPlaylistName}”.`;
  // The folder's own name is free, so there is nothing to explain.
  if (newPlaylistName === name) return null;
  return `Another folder you picked has this name. This playlist will be called “${newPlaylistName}”.`;
};

export const ConfirmFoldersDialog = ({
  plan: current,
  onChange,
  onAdd,
}: {
  /** The dialog is open while there is one. */
  plan: FolderPlan | null;
  onChange: (plan: FolderPlan | null) => void;
  onAdd: (plan: FolderPlan) => void;
}) => {
  const plan = useLastValue(current);
  if (!plan) return null;
  const { folders, createPlaylists } = plan;
  const close = () => onChange(null);
  // Decides whether the short name is enough. If two picked folders are both called "80s", each is
  // shown by its full folder value instead, so the host can tell them apart.
  const isOnlyName = (name: string) => folders.filter((other) => other.name === name).length === 1;
  // Add is disabled only when every folder is empty: one with songs is enough, and the empty ones
  // stay in the plan. The playlist box changes a copy of the plan, so the notes appear and
  // disappear with it.
  return (
    <Dialog
      open={current !== null}
      onClose={close}
      title={folders.length === 1 ? 'Add Folder' : `Add ${folders.length} Folders`}
      description="The songs stay in their folders. A song already in your library is not added twice."
      footer={
        <>
          <Button onClick={close}>Cancel</Button>
          <Button look="main" disabled={folders.every(({ files }) => files === 0)} onClick={() => onAdd(plan)}>
            Add
          </Button>
        </>
      }
    >
      <ul aria-label="Folders" className="flex flex-col gap-3">
        {folders.map((entry) => (
          <li key={entry.folder}>
            <p className="flex gap-3" title={entry.folder}>
              <Folder aria-hidden className="mt-0.5 size-5 shrink-0 text-muted" />
              <span className="wrap-anywhere min-w-0">{isOnlyName(entry.name) ? entry.name : entry.folder}</span>
              <span className={entry.files ? 'shrink-0 text-muted' : 'shrink-0 text-warning-ink'}>
                {entry.files ? counted(entry.files, 'song') : 'No MP4 or MP3 files'}
              </span>
            </p>
            {createPlaylists && entry.files > 0 && (
              <p className="wrap-anywhere ml-8 text-muted text-small">{playlistNote(entry)}</p>
            )}
          </li>
        ))}
      </ul>
      <Checkbox
        className="mt-5"
        checked={createPlaylists}
        onChange={(createPlaylists) => onChange({ ...plan, createPlaylists })}
        label="Create a playlist from each folder"
      />
    </Dialog>
  );
};
