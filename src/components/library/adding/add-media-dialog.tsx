/*
 * A dialog for picking loose files, with a search and a box to tick all. The choice belongs to the
 * parent, and every change comes back as a new copy through onChange. Files already in the library
 * are drawn ticked and locked but are kept out of the ticked set, so the count on the button and
 * the paths handed on cover new files only. The search narrows what is seen, not what has been
 * picked.
 */
import clsx from 'clsx';
import { counted } from '../../../../lib/common/counted.ts';
import type { LooseFile } from '../../../../lib/common/library/import.ts';
import { nameKey } from '../../../../lib/common/library/name-key.ts';
import { Badge, Checkbox, SearchField, useLastValue } from '../../../ui/index.ts';
import { FileKindIcon } from '../file-kind-icon.tsx';
import { TickTable, tickTableHeight } from '../tick-table.tsx';
import { PickDialog } from './pick-dialog.tsx';

/** The files lying loose in the library folder, and which of them the host has picked so far. */
export interface MediaChoice {
  readonly files: readonly LooseFile[];
  /**
   * Paths of new files only; those already in the library are added just for display.
   */
  readonly ticked: ReadonlySet<string>;
  /**
   * Kept as typed, spaces included, so the field does not change under the host's hands; it is
   * trimmed where it is used.
   */
  readonly search: string;
}

/**
 * False becomes 0 and true 1, so new files come first. The sort is stable and works on a copy: a
 * (in library), b, c (in library), d becomes b, d, a, c.
 */
export const newMediaChoice = (files: readonly LooseFile[]): MediaChoice => ({
  files: files.toSorted((a, b) => Number(a.inLibrary) - Number(b.inLibrary)),
  ticked: new Set(),
  search: '',
});

const introduction = (
  <>
    The MP4 and MP3 files in your media library folder. Songs in a folder inside it are added with{' '}
    <strong className="text-ink">Add Folder</strong>.
  </>
);

const NO_FILES =
  'There are no MP4 or MP3 files in your media library folder. Copy your files into it, then click Add Media again.';

const addLabel = (files: number) => (files ? `Add ${counted(files, 'file')}` : 'Add');

const FileChoice = ({ choice, onChange }: { choice: MediaChoice; onChange: (choice: MediaChoice) => void }) => {
  const { files, ticked } = choice;
  const search = choice.search.trim();
  // Both sides go through nameKey, so the name and the search are compared in the same form.
  const shown = files.filter(({ name }) => nameKey(name).includes(nameKey(search)));
  const inLibrary = new Set(files.filter(({ inLibrary }) => inLibrary).map(({ path }) => path));
  // What the "select all" box acts on: files that match the search and are not yet in the library.
  const shownNew = new Set(shown.map(({ path }) => path)).difference(inLibrary);
  // The size check matters because an empty set is a subset of any set, and the box would look
  // ticked with nothing to tick.
  const allTicked = shownNew.size > 0 && shownNew.isSubsetOf(ticked);
  const tick = (ticked: ReadonlySet<string>) => onChange({ ...choice, ticked });
  // Ticking all adds or removes only the shown new files. With a ticked and b and c shown, one
  // click gives a, b and c, and the next leaves a. The table gets the library's files mixed in as
  // ticked, so they are taken out again before the choice is stored.
  return (
    <>
      <div className="flex items-center gap-4">
        <SearchField
          label="Search files…"
          value={choice.search}
          onChange={(search) => onChange({ ...choice, search })}
          className="flex-1"
        />
        <p className="shrink-0 text-muted tabular-nums">
          {files.length - inLibrary.size} new of {files.length}
        </p>
      </div>
      <div className="mt-4 flex flex-col" style={tickTableHeight(files.length)}>
        <TickTable
          label="Files"
          head={
            <Checkbox
              className="align-top text-body"
              checked={allTicked}
              disabled={shownNew.size === 0}
              onChange={() => tick(allTicked ? ticked.difference(shownNew) : ticked.union(shownNew))}
              label={`${search ? 'Select all shown' : 'Select all new files'} (${shownNew.size})`}
            />
          }
          rows={shown}
          rowId={({ path }) => path}
          rowName={({ name }) => name}
          ticked={ticked.union(inLibrary)}
          onTick={(ticked) => tick(ticked.difference(inLibrary))}
          isLocked={({ path }) => inLibrary.has(path)}
          empty={`No files match “${search}”.`}
        >
          {({ name, path }) => (
            <span className={clsx('flex min-w-0 flex-1 items-center gap-3', inLibrary.has(path) && 'opacity-60')}>
              <FileKindIcon path={name} />
              <span className="truncate">{name}</span>
              {inLibrary.has(path) && <Badge className="ml-auto">In library</Badge>}
            </span>
          )}
        </TickTable>
      </div>
    </>
  );
};

export const AddMediaDialog = ({
  choice: current,
  onChange,
  onAdd,
}: {
  /** The dialog is open while there is one. */
  choice: MediaChoice | null;
  onChange: (choice: MediaChoice | null) => void;
  onAdd: (paths: readonly string[]) => void;
}) => {
  // Keeps the last choice for drawing after current becomes null, since open alone closes the
  // dialog.
  const choice = useLastValue(current);
  if (!choice) return null;
  const { files, ticked } = choice;
  // The paths are filtered from all files, not the shown ones, so a ticked file hidden by the
  // search is added too, in list order.
  return (
    <PickDialog
      open={current !== null}
      onClose={() => onChange(null)}
      title="Add Media"
      description={introduction}
      nothing={files.length === 0 && NO_FILES}
      next={addLabel(ticked.size)}
      disabled={ticked.size === 0}
      onNext={() => onAdd(files.map(({ path }) => path).filter((path) => ticked.has(path)))}
    >
      <FileChoice choice={choice} onChange={onChange} />
    </PickDialog>
  );
};
