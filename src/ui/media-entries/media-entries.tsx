/*
 * Shows one kind of the host's files as a table in which entries can be added, edited and deleted,
 * with all that differs between kinds supplied by `kind`. One piece of state, `edited`, decides
 * what the editor is given. Saving, deleting and the row's own controls all pass through `change`,
 * which does the work, reads the list again and reports a failure, so the table shows what was
 * read back, not what was typed.
 */
import { type LucideIcon, Pencil, Plus, Trash2 } from 'lucide-react';
import { type ReactNode, useCallback, useState } from 'react';
import { byName } from '../../../lib/common/by-name.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { PickedFiles } from '../../../lib/common/system/picked-files.ts';
import {
  Button,
  type Column,
  EmptyState,
  FailedState,
  IconButton,
  Screen,
  Skeleton,
  toast,
  useReading,
  VirtualTable,
} from '../index.ts';
import { MediaEditor } from './media-editor.tsx';
import type { MediaEntry } from './media-entry.ts';

/** What sets one list of the host's files apart from another. */
export interface MediaKind<Entry extends MediaEntry> {
  title: string;
  description: string;
  icon: LucideIcon;
  /** What one entry is called on buttons and in messages: "Sound". */
  noun: string;
  emptyText: string;
  fileLabel: string;
  incompleteText: string;
  /**
   * Every press of Add hands this same object to the editor, so changes to it must be made on a
   * copy, as `withFile` does.
   */
  newEntry: Entry;
  read(): Promise<Entry[]>;
  /** Adds an entry without an id, changes one that has it. */
  save(entry: Entry): Promise<void>;
  remove(id: string): Promise<void>;
  chooseFile(): Promise<PickedFiles>;
  /** The entry's switches in the editor. */
  switches(entry: Entry, change: (changes: Partial<Entry>) => void): ReactNode;
  controlsTitle: string;
  /** What a row offers before Edit and Delete; `save` keeps the changed entry without a word. */
  controls(entry: Entry, save: (entry: Entry) => void): ReactNode;
}

/** A path too long for its place loses folders, not the file's name. */
const FilePath = ({ path }: { path: string }) => {
  // Takes what follows the last slash or backslash: "C:\Sounds\Air Horn.mp3" is split into
  // "C:\Sounds\" and "Air Horn.mp3", and only the first part shrinks while the name still fits.
  const [name = ''] = /[^/\\]*$/.exec(path) ?? [];
  return (
    <span className="flex text-muted text-small">
      <span className="truncate">{path.slice(0, path.length - name.length)}</span>
      <span className="max-w-full shrink-0 truncate">{name}</span>
    </span>
  );
};

export const MediaEntries = <Entry extends MediaEntry>({ kind }: { kind: MediaKind<Entry> }) => {
  // `sort` reorders the very array that `kind.read` resolves to. The function stays the same one
  // for as long as `kind` is the same object.
  const read = useCallback(async () => (await kind.read()).sort(byName), [kind]);
  const { value: entries, failure, reload } = useReading(read);
  // Null while nothing is edited; an entry without an id is being added, one with an id changed.
  const [edited, setEdited] = useState<Entry | null>(null);

  // A failure of `work` ends here as a toast: the list is not read again and `onDone` is not
  // called.
  const change = async (
    work: () => Promise<void>,
    { done, failed, onDone }: { done?: string; failed: string; onDone?: () => void },
  ) => {
    try {
      await work();
    } catch (error) {
      toast({ title: failed, description: errorMessage(error), variant: 'destructive' });
      return;
    }
    // The editor closes before the list is read again, and the message of success waits until that
    // reading is over.
    onDone?.();
    await reload();
    if (done) toast({ title: done });
  };

  const notSaved = `${kind.noun} not saved`;
  const add = (
    <Button look="main" icon={Plus} onClick={() => setEdited(kind.newEntry)}>
      Add {kind.noun}
    </Button>
  );

  const remove = (entry: Entry) =>
    change(() => kind.remove(entry.id as string), {
      done: `${kind.noun} deleted`,
      failed: `${kind.noun} not deleted`,
    });

  const columns: readonly Column<Entry>[] = [
    {
      id: 'name',
      title: 'Name',
      cell: ({ name, file }) => (
        <span className="select-text">
          <span className="block truncate font-semibold">{name}</span>
          <FilePath path={file} />
        </span>
      ),
    },
    {
      id: 'controls',
      title: kind.controlsTitle,
      width: '7.5rem',
      cell: (entry) => kind.controls(entry, (changed) => change(() => kind.save(changed), { failed: notSaved })),
    },
    {
      id: 'actions',
      title: 'Actions',
      width: '6.5rem',
      cell: (entry) => (
        <span className="flex justify-end">
          <IconButton icon={Pencil} label="Edit" of={entry.name} onClick={() => setEdited(entry)} />
          <IconButton
            icon={Trash2}
            label="Delete"
            of={entry.name}
            destructive
            className="ml-4"
            onClick={() => remove(entry)}
          />
        </span>
      ),
    },
  ];

  // The order matters: a failure comes first, then a list not read yet, and only then may `length`
  // be asked for.
  const list = () => {
    if (failure) return <FailedState title="The list could not be read" message={failure} onRetry={reload} />;
    if (!entries) return <Skeleton className="h-48" />;
    if (!entries.length) return <EmptyState icon={kind.icon} title={kind.emptyText} />;
    return (
      <VirtualTable
        label={kind.title}
        columns={columns}
        rows={entries}
        rowKey={({ id, file }) => id ?? file}
        rowHeight={64}
        onOpen={setEdited}
      />
    );
  };

  return (
    <Screen fill title={kind.title} description={kind.description} actions={add}>
      {list()}
      <MediaEditor
        kind={kind}
        entry={edited}
        onChange={setEdited}
        onClose={() => setEdited(null)}
        onSave={(entry) =>
          change(() => kind.save(entry), {
            done: `${kind.noun} ${entry.id ? 'updated' : 'added'}`,
            failed: notSaved,
            // Runs only after a save that worked, so a failed one leaves the editor open.
            onDone: () => setEdited(null),
          })
        }
      />
    </Screen>
  );
};
