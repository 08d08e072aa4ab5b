/*
 * Runs the playlist editor's window: the library on the left, the playlist on the right, and
 * arrows that move ticked songs between them. The playlist lives in one draft, first filled from
 * `opened`; both lists are worked out from that draft, the library and the searches. A song in the
 * draft leaves the library list, and a removed one comes back to it. Only a successful save writes
 * the draft, and it then closes the window; `useClosing` is told whether there are unsaved
 * changes.
 */
import { ArrowLeft, ArrowRight } from 'lucide-react';
import { useEffect, useMemo, useRef, useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { MediaFolder } from '../../../../lib/common/library/media-folders.ts';
import type { PlaylistEditorData } from '../../../../lib/common/library/playlist.ts';
import type { Song } from '../../../../lib/common/library/song.ts';
import { Button, ConfirmDialog, IconButton, Input, useOneAtATime } from '../../../ui/index.ts';
import { hasFolders, listedFolder, mediaFolderIndex } from '../media-folder-index.ts';
import { byText, songSearch } from '../song-search.ts';
import { LibraryPanel } from './library-panel.tsx';
import {
  draftOf,
  type Entry,
  isChanged,
  saveOf,
  whatIsMissing,
  withSongs,
  withStartTime,
  withWording,
} from './playlist-draft.ts';
import { PlaylistPanel } from './playlist-panel.tsx';
import { everySong } from './song-panel.tsx';
import { StartTimeDialog, type Timing, timingOf } from './start-time-dialog.tsx';
import { useClosing } from './use-closing.ts';

const songsByTitle = byText((song: Song) => song.title);
/**
 * Entries whose song is gone or not looked up yet have no title to sort by and pass undefined.
 */
const entriesByTitle = byText((entry: Entry) => entry.videoInfo?.title);

/** The library as it was when the window opened. */
const useLibraryOnce = () => {
  const [songs, setSongs] = useState<readonly Song[]>([]);
  // Null means not known yet, unlike an empty list. The panel relies on the difference to keep the
  // place of its folder choice.
  const [folders, setFolders] = useState<readonly MediaFolder[] | null>(null);
  useEffect(() => {
    coreAPI.videos.list().then((songs) => setSongs((songs ?? []).toSorted(songsByTitle)));
    // A failed read counts as no folders. Left at null, the folders would look as if they were
    // still on their way.
    coreAPI.videos.listFolders().then(
      (folders) => setFolders(folders ?? []),
      () => setFolders([]),
    );
  }, []);
  const index = useMemo(() => mediaFolderIndex(folders ?? []), [folders]);
  // `folders` stays null until the answer is there, though the index already exists, built from an
  // empty list.
  return { songs, hasFolders: hasFolders(folders, songs), folders: folders && index.folders, index };
};

/** The playlist as it is being built. Its songs stand in it at once, and are shown when their wording is there. */
const usePlaylistDraft = (opened: Promise<PlaylistEditorData>) => {
  // What `draft` is compared with to find unsaved changes. Both begin as the same empty playlist,
  // so nothing counts as changed before the real one arrives.
  const [stored, setStored] = useState(() => draftOf({ isEdit: false, playlist: null }));
  const [draft, setDraft] = useState(stored);
  // True at first because an empty draft has no songs to look up; false only while the lookups for
  // a loaded playlist run.
  const [worded, setWorded] = useState(true);
  // Works on the newest draft, not the one last drawn, so changes that come in close together
  // don't overwrite each other.
  const changeEntries = (change: (entries: readonly Entry[]) => readonly Entry[]) =>
    setDraft((draft) => ({ ...draft, entries: change(draft.entries) }));

  useEffect(() => {
    const load = async () => {
      const stored = draftOf(await opened);
      setStored(stored);
      setDraft(stored);
      setWorded(false);
      const found = await Promise.all(
        stored.entries.map(async ({ videoId }) => {
          // A failed lookup becomes undefined. Otherwise one lost song would reject the whole
          // `Promise.all`, and `worded` would stay false with the list empty.
          const song = await coreAPI.videos.get(videoId).catch(() => undefined);
          return [videoId, song] as const;
        }),
      );
      // Words the entries of the current draft, not of `stored`: songs that the host added during
      // the lookups would be lost otherwise. Those already have their `videoInfo`, which
      // `withWording` keeps.
      setDraft((draft) => ({ ...draft, entries: withWording(draft.entries, new Map(found)) }));
      setWorded(true);
    };
    load();
  }, [opened]);

  const rename = (name: string) => setDraft((draft) => ({ ...draft, name }));
  // `isChanged` compares the trimmed name and the song ids with their start times, in order.
  // Wording that arrives later therefore doesn't count as a change.
  return { draft, changed: isChanged(draft, stored), worded, changeEntries, rename };
};

/** The root of the playlist editor's own window. Nothing is written before Save Playlist. */
export const PlaylistEditorWindow = ({ opened }: { opened: Promise<PlaylistEditorData> }) => {
  const { draft, changed, worded, changeEntries, rename } = usePlaylistDraft(opened);
  const { asking, stay, close } = useClosing(changed);
  // What remains in `library` is `hasFolders` and `folders`, spread into the panel as they are.
  const { songs, index, ...library } = useLibraryOnce();
  const [librarySearch, setLibrarySearch] = useState(everySong);
  const [playlistSearch, setPlaylistSearch] = useState(everySong);
  const [chosenFolder, setChosenFolder] = useState('');
  const [tickedSongs, setTickedSongs] = useState<ReadonlySet<string>>(new Set());
  const [tickedEntries, setTickedEntries] = useState<ReadonlySet<string>>(new Set());
  const [timing, setTiming] = useState<Timing | null>(null);
  const [error, setError] = useState<string | null>(null);
  const nameField = useRef<HTMLInputElement>(null);
  const { entries } = draft;

  useEffect(() => nameField.current?.focus(), []);

  const folder = listedFolder(index, chosenFolder);
  const shownSongs = useMemo(() => {
    // Hiding songs that the playlist holds keeps the host from adding one twice. That matters
    // because added entries use the song's id as their key, and removing and timing go by
    // `videoId`.
    const taken = new Set(entries.map(({ videoId }) => videoId));
    const found = songSearch(librarySearch.text, librarySearch.field);
    return songs.filter((song) => !taken.has(song.id) && (!folder || index.has(folder, song.filename)) && found(song));
  }, [songs, entries, folder, index, librarySearch]);
  const shownEntries = useMemo(() => {
    const found = songSearch(playlistSearch.text, playlistSearch.field);
    // Sorted by title in a copy, for display only; the draft keeps the order that is saved. Until
    // the wording is there the list is empty, while the panel's total already counts the entries.
    return worded ? entries.toSorted(entriesByTitle).filter(({ videoInfo }) => found(videoInfo ?? {})) : [];
  }, [entries, worded, playlistSearch]);
  // Ticks outlive a search, but only those on shown songs take effect. With A and B ticked and a
  // search that shows only B, the arrow adds B, and A stays ticked for later.
  const songsToAdd = shownSongs.filter(({ id }) => tickedSongs.has(id));
  const entriesToRemove = shownEntries.filter(({ videoId }) => tickedEntries.has(videoId));

  const add = (added: readonly Song[]) => {
    changeEntries((entries) => withSongs(entries, added));
    // Clears the ticks of the added songs alone. If one stayed, the song would turn up ticked
    // again once it was removed from the playlist.
    setTickedSongs(tickedSongs.difference(new Set(added.map(({ id }) => id))));
  };

  const remove = () => {
    const removed = new Set(entriesToRemove.map(({ videoId }) => videoId));
    // Goes by `videoId`, as the ticks do, so several entries of the same song are removed
    // together.
    changeEntries((entries) => entries.filter(({ videoId }) => !removed.has(videoId)));
    setTickedEntries(tickedEntries.difference(removed));
  };

  const save = useOneAtATime(async () => {
    const missing = whatIsMissing(draft);
    // Also clears the message of an earlier attempt, as `missing` is null when the draft is
    // complete.
    setError(missing);
    if (!draft.name.trim()) nameField.current?.focus();
    if (missing) return;
    // A rejected call is turned into the same shape as a refusal, so both end in the error line
    // and leave the window open with the draft intact.
    const answer = await coreAPI.playlists
      .save(saveOf(draft))
      // Nothing was written: on a full disk, for one.
      .catch((error) => ({ success: false as const, message: `Not saved: ${errorMessage(error)}` }));
    // Only an explicit `success: false` counts as a failure; an answer without it, or none at all,
    // closes the window.
    if (answer?.success === false) setError(answer.message || 'Could not save playlist.');
    else close();
  });

  return (
    <main className="flex h-full flex-col gap-5 px-6 py-5">
      <header className="flex items-center gap-5">
        <h1 className="font-display text-title">{draft.isEdit ? 'Edit Playlist' : 'New Playlist'}</h1>
        <div className="relative min-w-56 flex-1">
          <Input
            ref={nameField}
            aria-label="Playlist name"
            placeholder="Playlist name"
            value={draft.name}
            onChange={rename}
          />
          {error && (
            // In the gap below, which is there anyway: the lists stay where they are.
            <p role="alert" className="absolute inset-x-0 top-full truncate font-semibold text-danger-ink text-small">
              {error}
            </p>
          )}
        </div>
        <Button onClick={close}>Cancel</Button>
        <Button look="main" onClick={save}>
          Save Playlist
        </Button>
      </header>
      <div className="grid min-h-0 flex-1 grid-cols-[minmax(0,1fr)_auto_minmax(0,1fr)] grid-rows-[minmax(0,1fr)] gap-4">
        <LibraryPanel
          shown={shownSongs}
          ticked={tickedSongs}
          onTick={setTickedSongs}
          search={librarySearch}
          onSearch={setLibrarySearch}
          {...library}
          folder={folder}
          onFolder={setChosenFolder}
          onAddAll={() => add(shownSongs)}
        />
        <div className="flex flex-col justify-center gap-3">
          <IconButton
            icon={ArrowRight}
            label="Add selected"
            className="border border-edge"
            disabled={songsToAdd.length === 0}
            onClick={() => add(songsToAdd)}
          />
          <IconButton
            icon={ArrowLeft}
            label="Remove selected"
            className="border border-edge"
            disabled={entriesToRemove.length === 0}
            onClick={remove}
          />
        </div>
        <PlaylistPanel
          shown={shownEntries}
          total={entries.length}
          ticked={tickedEntries}
          onTick={setTickedEntries}
          search={playlistSearch}
          onSearch={setPlaylistSearch}
          onTime={(entry) => setTiming(timingOf(entry))}
        />
      </div>
      <StartTimeDialog
        timing={timing}
        onChange={setTiming}
        onSave={({ videoId }, startTime) => changeEntries((entries) => withStartTime(entries, videoId, startTime))}
      />
      <ConfirmDialog
        open={asking}
        title="Close without saving?"
        text="What you have changed in this playlist is not saved yet."
        confirm="Close anyway"
        cancel="Keep editing"
        destructive
        onCancel={stay}
        onConfirm={close}
      />
    </main>
  );
};
