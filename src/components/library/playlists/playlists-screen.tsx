/*
 * Shows the playlists sorted by name and carries out what is asked of them: creating, editing,
 * duplicating, exporting, importing and deleting. The list is read through useReading, and reload
 * fetches it again after a change made here or an update reported by the core API. The duplicate
 * and delete dialogs follow state that is null while nothing is being asked. Editing goes through
 * the playlist editor, which gets an id and a function that fetches what to edit.
 */
import { FileDown, ListMusic, Plus } from 'lucide-react';
import { useEffect, useState } from 'react';
import { byName } from '../../../../lib/common/by-name.ts';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { PlaylistRow } from '../../../../lib/common/library/playlist.ts';
import {
  Button,
  ConfirmDialog,
  EmptyState,
  FailedState,
  Screen,
  toast,
  useLastValue,
  useOneAtATime,
  useReading,
} from '../../../ui/index.ts';
import { DuplicateDialog, type PlaylistCopy } from './duplicate-dialog.tsx';
import { PlaylistTable } from './playlist-table.tsx';
import { deletionWarning, importNotes, type PlaylistLoss } from './playlist-texts.ts';
import { usePlaylistEditor } from './use-playlist-editor.ts';

/** No playlist's id: the editor opens for one that is still to be made. */
const NEW = 'new';

/** A deletion that takes cards or games along and waits for the host's word. */
interface Deletion extends PlaylistLoss {
  readonly playlist: PlaylistRow;
}

const sayFailed = (title: string, description: string | undefined) =>
  toast({ title, description, variant: 'destructive' });

/** A request that failed, on a full disk for one, is told like one that was refused. */
const refusal = (error: unknown) => ({ success: false as const, message: errorMessage(error) });

/**
 * No answer counts as no playlists, which leads to the empty state and not to a failure.
 */
const readPlaylists = async () => ((await coreAPI.playlists.list()) ?? []).toSorted(byName);

export const PlaylistsScreen = () => {
  const { value: playlists, failure, reload } = useReading(readPlaylists);
  const [copy, setCopy] = useState<PlaylistCopy | null>(null);
  const [deletion, setDeletion] = useState<Deletion | null>(null);
  // Keeps the name and counts in the dialog while it closes, when the deletion itself is already
  // null.
  const shownDeletion = useLastValue(deletion);
  const editor = usePlaylistEditor();

  // What onUpdated returns becomes the effect's cleanup, so it has to be the function that ends
  // the subscription.
  useEffect(() => coreAPI.playlists.onUpdated(reload), [reload]);

  // NEW takes the place of an id, so editor.opening can mark the New Playlist button as busy just
  // as it marks a row.
  const create = () => editor.open(NEW, async () => ({ isEdit: false, playlist: null }));

  const edit = ({ id }: PlaylistRow) =>
    editor.open(id, async () => {
      // The playlist may have gone since the list was read. Then the list is read again, so that
      // its row goes too, and the editor gets null.
      const playlist = await coreAPI.playlists.get(id);
      if (playlist) return { isEdit: true, playlist };
      await reload();
      return null;
    });

  const duplicate = useOneAtATime(async () => {
    // A name of nothing but spaces trims to "" and ends here, with the dialog still open.
    const newName = copy?.newName.trim();
    if (!copy || !newName) return;
    const answer = await coreAPI.playlists.duplicate({ id: copy.id, newName }).catch(refusal);
    // The copy stays set after a refusal, so the dialog remains open with the typed name for
    // another try.
    if (!answer.success) return void sayFailed('Duplicate failed', answer.message);
    setCopy(null);
    await reload();
    toast({ title: 'Playlist duplicated' });
  });

  const exportPlaylist = useOneAtATime(async ({ id }: PlaylistRow) => {
    // The answer has three outcomes: saved, failed or canceled. Canceling is the host's own choice
    // and is passed over in silence.
    const answer = await coreAPI.playlists.exportOne(id);
    if (answer.success) toast({ title: 'Playlist exported', description: `Saved to ${answer.path}` });
    else if (!answer.canceled) sayFailed('Export failed', answer.error);
  });

  const importPlaylist = useOneAtATime(async () => {
    const answer = await coreAPI.playlists.importOne();
    if (!answer.success) {
      if (!answer.canceled) sayFailed('Import failed', answer.error);
      return;
    }
    // The list is read again before the toast, so the imported playlist is there when its name is
    // told.
    await reload();
    toast({ title: `Imported "${answer.playlistName}"`, description: importNotes(answer) });
  });

  // Runs after the host's confirmation, or straight from remove when nothing else would be lost.
  // The list is read again whether or not the deletion worked, and only then is the outcome told.
  const removeNow = async ({ id }: PlaylistRow) => {
    setDeletion(null);
    const answer = await coreAPI.playlists.delete(id).catch(refusal);
    await reload();
    if (answer.success) toast({ title: 'Playlist deleted' });
    else sayFailed('Playlist not deleted', answer.message);
  };

  /** Only a playlist that nothing was made of goes unasked. */
  const remove = useOneAtATime(async (playlist: PlaylistRow) => {
    // With preview the call only tells what would go along, so a refusal shows up before the host
    // is asked anything.
    const answer = await coreAPI.playlists.delete(playlist.id, { preview: true }).catch(refusal);
    if (!answer.success) return void sayFailed('Playlist not deleted', answer.message);
    // Counts left out are 0. One game and no cards bring up the dialog, while 0 of both delete at
    // once. Players are not part of the test, only of the warning's text.
    const { cards = 0, games = 0, players = 0 } = answer;
    if (cards + games > 0) setDeletion({ playlist, cards, games, players });
    else await removeNow(playlist);
  });

  // A failure takes the place of the table only while there is no list, so one that is already
  // there stays on screen. Until the first reading ends, neither the table, the empty state nor a
  // failure is drawn.
  return (
    <Screen
      fill
      title="Playlists"
      description="Song lists your games are built from"
      actions={
        <>
          <Button icon={FileDown} onClick={importPlaylist}>
            Import
          </Button>
          <Button look="main" icon={Plus} busy={editor.opening === NEW} onClick={create}>
            New Playlist
          </Button>
        </>
      }
    >
      {failure && !playlists && (
        <FailedState title="The playlists could not be read" message={failure} onRetry={reload} />
      )}
      {playlists?.length === 0 && (
        <EmptyState icon={ListMusic} title="No playlists yet — create one to start building games." />
      )}
      {playlists && playlists.length > 0 && (
        <PlaylistTable
          playlists={playlists}
          opening={editor.opening}
          onEdit={edit}
          onExport={exportPlaylist}
          onDuplicate={({ id, name }) => setCopy({ id, newName: `${name} (Copy)` })}
          onDelete={remove}
          onDismissed={reload}
        />
      )}
      <DuplicateDialog copy={copy} onChange={setCopy} onDuplicate={duplicate} />
      {shownDeletion && (
        <ConfirmDialog
          open={deletion !== null}
          title="Delete Playlist"
          text={deletionWarning(shownDeletion.playlist.name, shownDeletion)}
          confirm="Delete"
          destructive
          onConfirm={() => removeNow(shownDeletion.playlist)}
          onCancel={() => setDeletion(null)}
        />
      )}
    </Screen>
  );
};
