import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { Button, Screen, toast, useOneAtATime } from '../../ui/index.ts';
import { AddGenreButton } from './add-genre-button.tsx';
import { AddFolderButton } from './adding/add-folder-button.tsx';
import { AddMediaButton } from './adding/add-media-button.tsx';
import { useImportProgress } from './adding/use-import-progress.ts';
import { DeleteReportDialog } from './delete-report-dialog.tsx';
import type { DeleteReport } from './delete-summary.ts';
import { draftOf, EditSongDialog, type SongDraft } from './edit-song-dialog.tsx';
import { EmptyLibrary } from './empty-library.tsx';
import { FileLinksButton } from './file-links/file-links-button.tsx';
import { LibraryToolbar, type SongView } from './library-toolbar.tsx';
import { listedFolder, mediaFolderIndex } from './media-folder-index.ts';
import { byText, songSearch } from './song-search.ts';
import { SongTable } from './song-table.tsx';
import { useLibrary } from './use-library.ts';

export const MediaLibraryScreen = () => {
  const library = useLibrary();
  const { songs, genres, selected, setSelected, reload, reloadFolders } = library;
  const { progress, followImport } = useImportProgress();
  const adding = { library, importing: progress !== null, followImport };
  const [view, setView] = useState<SongView>({ text: '', field: 'title-artist', order: 'title-asc', folder: '' });
  const table = useRef<HTMLDivElement>(null);
  const [draft, setDraft] = useState<SongDraft | null>(null);
  const [report, setReport] = useState<DeleteReport | null>(null);

  // Asked for ahead of the file check, whose search through the library keeps the core busy for a moment.
  useLayoutEffect(() => {
    reload();
    reloadFolders();
  }, [reload, reloadFolders]);

  const { text, field, order } = view;
  const folders = useMemo(() => mediaFolderIndex(library.folders ?? []), [library.folders]);
  const folder = listedFolder(folders, view.folder);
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
    table.current?.focus();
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
      <LibraryToolbar
        view={{ ...view, folder }}
        onChange={(changes) => {
          setView({ ...view, ...changes });
          if (changes.folder !== undefined) setSelected(new Set());
        }}
        folders={library.folders && folders.folders}
        progress={progress}
        selected={selected.size}
        onDelete={deleteSelected}
      />
      {library.isEmpty ? (
        <EmptyLibrary {...adding} />
      ) : (
        <SongTable
          ref={table}
          songs={shown}
          genres={genres}
          selected={selected}
          onSelect={setSelected}
          onEdit={(song) => setDraft(draftOf(song))}
        />
      )}
      <EditSongDialog draft={draft} genres={genres} onChange={setDraft} reload={reload} />
      <DeleteReportDialog report={report} onClose={() => setReport(null)} />
    </Screen>
  );
};
