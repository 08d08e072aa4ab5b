/*
 * Shows a list of the host's media files with the means to add, edit and delete entries. What
 * differs between lists comes in through a `MediaKind`: its words, its calls for reading and
 * saving, and its extra controls. Each change runs through `change`, which does the work, closes
 * the editor, reads the list again and then reports. The entry being edited is held here and
 * handed to `MediaEditor`, so both the list and the Add button can open it.
 */
import { type LucideIcon, Pencil, Plus, Trash2 } from 'lucide-react';
import { type ReactNode, useCallback, useState } from 'react';
import type { PickedFiles } from '../../../lib/common/account/picked-files.ts';
import { byName } from '../../../lib/common/by-name.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import {
  Button,
  Card,
  EmptyState,
  FailedState,
  IconButton,
  Screen,
  Skeleton,
  toast,
  useReading,
} from '../../ui/index.ts';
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
   * The entry the editor starts from on Add. It must have no id, or the save would be announced as
   * an update. The same object serves each Add, so an edit has to make a new one.
   */
  newEntry: Entry;
  read(): Promise<Entry[]>;
  /** Adds an entry without an id, changes one that has it. */
  save(entry: Entry): Promise<void>;
  remove(id: string): Promise<void>;
  chooseFile(): Promise<PickedFiles>;
  /** The entry's switches in the editor. */
  switches(entry: Entry, change: (changes: Partial<Entry>) => void): ReactNode;
  /** What a row offers before Edit and Delete; `save` keeps the changed entry without a word. */
  controls(entry: Entry, save: (entry: Entry) => void): ReactNode;
}

const Loading = () => (
  <Card className="flex flex-col gap-3">
    {[1, 2, 3].map((row) => (
      <Skeleton key={row} className="h-14" />
    ))}
  </Card>
);

export const MediaEntries = <Entry extends MediaEntry>({ kind }: { kind: MediaKind<Entry> }) => {
  // Made anew only when `kind` changes, so callers should pass an object that stays the same
  // between renders. `sort` reorders the array that `kind.read` returned, in place.
  const read = useCallback(async () => (await kind.read()).sort(byName), [kind]);
  const { value: entries, failure, reload } = useReading(read);
  // Null while nothing is being edited.
  const [edited, setEdited] = useState<Entry | null>(null);

  // Runs one change from start to end. `failed` is the title of the message if it throws; without
  // `done`, success passes in silence, as for the controls in a row.
  const change = async (work: () => Promise<void>, { done, failed }: { done?: string; failed: string }) => {
    try {
      await work();
    } catch (error) {
      toast({ title: failed, description: errorMessage(error), variant: 'destructive' });
      // Returns before the editor is closed, so what the host entered is still there for another
      // try.
      return;
    }
    setEdited(null);
    // Awaited so that the message of success comes after the new reading of the list.
    await reload();
    if (done) toast({ title: done });
  };

  const notSaved = `${kind.noun} not saved`;
  const add = (
    <Button look="main" icon={Plus} onClick={() => setEdited(kind.newEntry)}>
      Add {kind.noun}
    </Button>
  );

  const list = () => {
    // The order matters: the empty text may appear only once a reading has succeeded, not while it
    // runs or after it failed.
    if (failure) return <FailedState title="The list could not be read" message={failure} onRetry={reload} />;
    if (!entries) return <Loading />;
    if (!entries.length) return <EmptyState icon={kind.icon} title={kind.emptyText} />;
    return (
      <ul className="divide-y divide-line rounded-card border border-line bg-surface" aria-label={kind.title}>
        {entries.map((entry) => (
          <li key={entry.id} className="flex items-center gap-4 py-3 pr-3 pl-5">
            <div className="wrap-anywhere min-w-0 flex-1 select-text">
              <p className="font-semibold">{entry.name}</p>
              <p className="text-muted text-small">{entry.file}</p>
            </div>
            {kind.controls(entry, (changed) => change(() => kind.save(changed), { failed: notSaved }))}
            <div className="flex shrink-0">
              <IconButton icon={Pencil} label="Edit" of={entry.name} onClick={() => setEdited(entry)} />
              <IconButton
                icon={Trash2}
                label="Delete"
                of={entry.name}
                destructive
                onClick={() =>
                  change(() => kind.remove(entry.id as string), {
                    done: `${kind.noun} deleted`,
                    failed: `${kind.noun} not deleted`,
                  })
                }
              />
            </div>
          </li>
        ))}
      </ul>
    );
  };

  // An entry with an id is reported as updated, one without as added: for the noun "Sound" that
  // gives "Sound updated" or "Sound added". The cast at Delete rests on the same rule, since
  // listed entries were saved before and have their id.
  return (
    <Screen title={kind.title} description={kind.description} actions={add}>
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
          })
        }
      />
    </Screen>
  );
};
