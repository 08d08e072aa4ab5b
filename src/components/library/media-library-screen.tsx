/*
 * Shows the media library and runs what can be done to it, from searching and sorting to deleting,
 * importing and exporting. Songs, genres, folders and the selection come from useLibrary, while
 * the view, the open dialogs and a pending deletion are held here. The songs are sorted first and
 * then narrowed by folder and search, and the selected ones among those left are what a deletion
 * means. A deletion first runs as a preview, waits for a confirmation if songs would really go,
 * and is followed by a fresh reading of the library.
 */
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { counted } from '../../../lib/common/counted.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { Button, ConfirmDialog, Screen, toast, useLastValue, useOneAtATime } from '../../ui/index.ts';
import { AddGenreButton } from './add-genre-button.tsx';
import { AddFolderButton } from './adding/add-folder-button.tsx';
import { AddMediaButton } from './adding/add-media-button.tsx';
import { importStore, useImportProgress } from './adding/running-import.ts';
import { DeleteReportDialog } from './delete-report-dialog.tsx';
import type { DeleteReport } from './delete-summary.ts';
import { draftOf, EditSongDialog, type SongDraft } from './edit-song-dialog.tsx';
import { EmptyLibrary } from './empty-library.tsx';
import { FileLinksButton } from './file-links/file-links-button.tsx';
import { LibraryToolbar, type SongView } from './library-toolbar.tsx';
import { hasFolders, listedFolder, mediaFolderIndex } from './media-folder-index.ts';
import { byText, songSearch } from './song-search.ts';
import { SongTable } from './song-table.tsx';
import { useLibrary } from './use-library.ts';

export const MediaLibraryScreen = () => {
  const library = useLibrary();
  const { songs, genres, selected, setSelected, reload, reloadFolders } = library;
  const importing = useImportProgress() !== null;
  const [view, setView] = useState<SongView>({ text: '', field: 'title-artist', order: 'title-asc', folder: '' });
  const table = useRef<HTMLDivElement>(null);
  const [draft, setDraft] = useState<SongDraft | null>(null);
  /** What the host is asked to delete. */
  const [deletion, setDeletion] = useState<{ ids: readonly string[]; count: number } | null>(null);
  // Still holds the last deletion once the state is null again, so the dialog keeps its count and
  // text while it closes.
  const askedDeletion = useLastValue(deletion);
  const [report, setReport] = useState<DeleteReport | null>(null);

  // Asked for ahead of the file check, whose search through the library keeps the core busy for a moment.
  useLayoutEffect(() => {
    reload();
    reloadFolders();
  }, [reload, reloadFolders]);

  // One that was started during an earlier visit ends here, too.
  useEffect(
    () =>
      importStore.subscribe(({ progress }) => {
        // A call that carries progress means the import is still running. Songs and folders are
        // read again only when it is gone.
        if (progress) return;
        reload();
        reloadFolders();
      }),
    [reload, reloadFolders],
  );

  /** Those of Demo Night lie elsewhere, and need no media library folder. */
  const hasOwnSongs = songs.some((song) => !song.is_demo);

  const { text, field, order } = view;
  const folders = useMemo(() => mediaFolderIndex(library.folders ?? []), [library.folders]);
  // A chosen folder that has gone counts as "" here, but the stored view keeps it, so the choice
  // applies again if the folder comes back.
  const folder = listedFolder(folders, view.folder);
  const sorted = useMemo(() => {
    // For 'artist-desc' this picks the artist, and the ending turns the order round. Sorting is
    // kept apart from the filter below, so typing in the search does not sort the library again.
    const sortedText = order.startsWith('title') ? 'title' : 'artist';
    return songs.toSorted(byText((song) => song[sortedText], order.endsWith('desc')));
  }, [songs, order]);
  const shown = useMemo(() => {
    // The matcher is built once for a text and field, then asked song by song. With folder "" the
    // folder test is skipped, and filtering keeps the sorted order.
    const found = songSearch(text, field);
    return sorted.filter((song) => (!folder || folders.has(folder, song.filename)) && found(song));
  }, [sorted, folders, folder, text, field]);

  // What a search or a folder hides is not meant.
  const meant = useMemo(() => shown.filter(({ id }) => selected.has(id)).map(({ id }) => id), [shown, selected]);

  const sayFailed = (title: string, error: unknown) =>
    toast({ title, description: errorMessage(error), variant: 'destructive' });

  // Called by the confirm button, or straight from deleteSelected when there is nothing to
  // confirm. It closes the dialog first and tells a failed request itself, after reading the
  // library again.
  const deleteNow = async (ids: readonly string[]) => {
    setDeletion(null);
    let answer: Partial<DeleteReport>;
    try {
      answer = await coreAPI.videos.deleteMany(ids);
    } catch (error) {
      await reload();
      return void sayFailed('Delete failed', error);
    }
    // A part the answer leaves out counts as none.
    const { deleted = 0, missing = 0, blocked = [] } = answer;
    await reload();
    table.current?.focus();
    // The songs that could not be deleted become the selection. With none blocked it is emptied,
    // so no deleted id stays selected.
    setSelected(new Set(blocked.map(({ id }) => id)));
    if (blocked.length) setReport({ deleted, missing, blocked });
    else toast({ title: `Deleted ${deleted} file(s)`, description: missing > 0 && `${missing} already removed` });
  };

  /** Asks first, unless every song would stay anyway. */
  const deleteSelected = useOneAtATime(async () => {
    try {
      // The preview only counts. If it answers 3 for 5 meant songs, the dialog asks about 3, while
      // all 5 ids go into the real call, whose report then covers the blocked ones.
      const { deleted } = await coreAPI.videos.deleteMany(meant, { preview: true });
      if (deleted > 0) setDeletion({ ids: meant, count: deleted });
      else await deleteNow(meant);
    } catch (error) {
      sayFailed('Delete failed', error);
    }
  });

  // The catch turns a failure into a toast, so the library is read again either way.
  const importLibrary = useOneAtATime(async () => {
    await coreAPI.videos.importLibrary().catch((error) => sayFailed('Import failed', error));
    await reload();
  });

  const exportLibrary = useOneAtATime(async () => {
    await coreAPI.videos.exportLibrary().catch((error) => sayFailed('Export failed', error));
  });

  return (
    <Screen
      fill
      title="Media Library"
      description={`${songs.length} file(s) in your library`}
      actions={
        <>
          {hasOwnSongs && <FileLinksButton reload={reload} />}
          <Button onClick={exportLibrary}>Export</Button>
          <Button disabled={importing} onClick={importLibrary}>
            Import
          </Button>
          <AddGenreButton reload={reload} />
          <AddFolderButton />
          <AddMediaButton secondary={library.isEmpty} />
        </>
      }
    >
      <LibraryToolbar
        view={{ ...view, folder }}
        onChange={(changes) => {
          // The folder is compared with undefined because "" is a real choice: going back to all
          // folders drops the selection too. Searching and sorting leave it alone, so a selected
          // song that a search hides is still selected when the search is cleared.
          setView({ ...view, ...changes });
          if (changes.folder !== undefined) setSelected(new Set());
        }}
        hasFolders={hasFolders(library.folders, songs)}
        folders={library.folders && folders.folders}
        selected={meant.length}
        onDelete={deleteSelected}
      />
      {library.isEmpty ? (
        <EmptyLibrary />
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
      {askedDeletion && (
        <ConfirmDialog
          open={deletion !== null}
          title={`Delete ${counted(askedDeletion.count, 'song')}?`}
          text="Their titles, artists and genres are lost. The files stay in your media library folder."
          confirm="Delete"
          destructive
          onConfirm={() => deleteNow(askedDeletion.ids)}
          onCancel={() => setDeletion(null)}
        />
      )}
      <DeleteReportDialog report={report} onClose={() => setReport(null)} />
    </Screen>
  );
};
