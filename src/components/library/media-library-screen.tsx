import { Trash2 } from 'lucide-react';
import { useLayoutEffect, useMemo, useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { Button, type Option, ProgressBar, Screen, SearchField as SearchBox, Select, toast } from '../../ui/index.ts';
import { AddGenreButton } from './add-genre-button.tsx';
import { AddFolderButton } from './adding/add-folder-button.tsx';
import { AddMediaButton } from './adding/add-media-button.tsx';
import { type Progress, useImportProgress } from './adding/use-import-progress.ts';
import { DeleteReportDialog } from './delete-report-dialog.tsx';
import type { DeleteReport } from './delete-summary.ts';
import { draftOf, EditSongDialog, type SongDraft } from './edit-song-dialog.tsx';
import { FileLinksButton } from './file-links/file-links-button.tsx';
import { listedFolder, mediaFolderIndex } from './media-folder-index.ts';
import { byText, type SearchField, searchFields, songSearch } from './song-search.ts';
import { SongTable } from './song-table.tsx';
import { useLibrary } from './use-library.ts';
import { useOneAtATime } from './use-one-at-a-time.ts';

type SongOrder = 'title-asc' | 'title-desc' | 'artist-asc' | 'artist-desc';

const songOrders: readonly Option<SongOrder>[] = [
  { value: 'title-asc', label: 'Title A–Z' },
  { value: 'title-desc', label: 'Title Z–A' },
  { value: 'artist-asc', label: 'Artist A–Z' },
  { value: 'artist-desc', label: 'Artist Z–A' },
];

const FIRST_STEPS =
  'Copy your MP4 and MP3 files into your media library folder, then click Add Media. Folders of songs are added with Add Folder.';

const ImportProgressPanel = ({ progress: { processed, total } }: { progress: Progress }) => (
  <div className="rounded-card border border-line bg-surface px-4 py-3">
    <p className="mb-2 tabular-nums">
      Importing {processed}/{total}…
    </p>
    <ProgressBar label="Import" percent={(100 * processed) / Math.max(total, 1)} />
  </div>
);

export const MediaLibraryScreen = () => {
  const library = useLibrary();
  const { songs, genres, selected, setSelected, reload, reloadFolders } = library;
  const { progress, followImport } = useImportProgress();
  const adding = { library, importing: progress !== null, followImport };
  const [text, setText] = useState('');
  const [field, setField] = useState<SearchField>('title-artist');
  const [order, setOrder] = useState<SongOrder>('title-asc');
  const [chosenFolder, setChosenFolder] = useState('');
  const [draft, setDraft] = useState<SongDraft | null>(null);
  const [report, setReport] = useState<DeleteReport | null>(null);

  // Asked for ahead of the file check, whose search through the library keeps the core busy for a moment.
  useLayoutEffect(() => {
    reload();
    reloadFolders();
  }, [reload, reloadFolders]);

  const folders = useMemo(() => mediaFolderIndex(library.folders), [library.folders]);
  const folder = listedFolder(folders, chosenFolder);
  const sorted = useMemo(() => {
    const sortedText = order.startsWith('title') ? 'title' : 'artist';
    return songs.toSorted(byText((song) => song[sortedText], order.endsWith('desc')));
  }, [songs, order]);
  const shown = useMemo(() => {
    const found = songSearch(text, field);
    return sorted.filter((song) => (!folder || folders.has(folder, song.filename)) && found(song));
  }, [sorted, folders, folder, text, field]);

  const deleteSelected = useOneAtATime(async () => {
    let answer: Partial<DeleteReport>;
    try {
      answer = await coreAPI.videos.deleteMany([...selected]);
    } catch (error) {
      await reload();
      toast({ title: 'Delete failed', description: errorMessage(error), variant: 'destructive' });
      return;
    }
    const { deleted = 0, missing = 0, blocked = [] } = answer;
    await reload();
    setSelected(new Set(blocked.map(({ id }) => id)));
    if (blocked.length) setReport({ deleted, missing, blocked });
    else toast({ title: `Deleted ${deleted} file(s)`, description: missing > 0 && `${missing} already removed` });
  });

  const importLibrary = useOneAtATime(async () => {
    await coreAPI.videos.importLibrary();
    await reload();
  });

  return (
    <Screen
      fill
      title="Media Library"
      description={`${songs.length} file(s) in your library`}
      actions={
        <>
          <FileLinksButton reload={reload} />
          <Button onClick={() => coreAPI.videos.exportLibrary()}>Export</Button>
          <Button disabled={progress !== null} onClick={importLibrary}>
            Import
          </Button>
          <AddGenreButton reload={reload} />
          <AddFolderButton {...adding} />
          <AddMediaButton {...adding} />
        </>
      }
    >
      {progress && <ImportProgressPanel progress={progress} />}
      <div className="flex flex-wrap gap-3">
        <SearchBox label="Search…" value={text} onChange={setText} className="min-w-40 flex-1" />
        <Select aria-label="Search by" value={field} options={searchFields} onChange={setField} className="basis-40" />
        <Select aria-label="Sort by" value={order} options={songOrders} onChange={setOrder} className="basis-36" />
        {folders.folders.length > 0 && (
          <Select
            aria-label="Folder"
            value={folder}
            options={[
              { value: '', label: 'All folders' },
              ...folders.folders.map((path) => ({ value: path, label: path })),
            ]}
            onChange={(path) => {
              setChosenFolder(path);
              setSelected(new Set());
            }}
            className="basis-48"
          />
        )}
        {selected.size > 0 && (
          <Button look="destructive" icon={Trash2} className="ml-auto" onClick={deleteSelected}>
            Delete {selected.size} selected
          </Button>
        )}
      </div>
      <SongTable
        songs={shown}
        genres={genres}
        help={library.isEmpty ? FIRST_STEPS : undefined}
        selected={selected}
        onSelect={setSelected}
        onEdit={(song) => setDraft(draftOf(song))}
      />
      <EditSongDialog draft={draft} genres={genres} onChange={setDraft} reload={reload} />
      <DeleteReportDialog report={report} onClose={() => setReport(null)} />
    </Screen>
  );
};
