/*
 * Draws the library side of the playlist editor: search, folder choice, a table to tick songs in,
 * and a button that adds all the songs shown. It holds no state and filters nothing itself; the
 * owner passes the songs already narrowed and gets each change back through a callback.
 */
import { ListPlus } from 'lucide-react';
import type { Song } from '../../../../lib/common/library/song.ts';
import { Button, Reserved, Select, Tooltip } from '../../../ui/index.ts';
import { TickTable } from '../tick-table.tsx';
import { PanelHeading, type Search, SongPanel, SongWording } from './song-panel.tsx';

/** The songs that the playlist doesn't hold yet. */
export const LibraryPanel = ({
  shown,
  ticked,
  onTick,
  search,
  onSearch,
  hasFolders,
  folders,
  folder,
  onFolder,
  onAddAll,
}: {
  /**
   * Already filtered by search and folder. Its length is the number in both the heading and the
   * button, so what is counted is what gets added.
   */
  shown: readonly Song[];
  ticked: ReadonlySet<string>;
  onTick: (ticked: ReadonlySet<string>) => void;
  search: Search;
  onSearch: (search: Search) => void;
  /**
   * When false, neither the folder choice nor the button for adding all is drawn.
   */
  hasFolders: boolean;
  /** Null until they are known: their list keeps its place meanwhile. */
  folders: readonly string[] | null;
  /** "" for all folders. */
  folder: string;
  onFolder: (folder: string) => void;
  onAddAll: () => void;
}) => {
  // Trimmed, so a search of nothing but spaces doesn't count as narrowing and can't unlock the
  // button below.
  const searching = search.text.trim() !== '';
  const narrowed = searching || folder !== '';
  // Disabled until a folder or a search narrows the list, so one press can't put the whole library
  // into the playlist. With folder "Rock" and 12 songs it reads "Add all from folder (12)"; once
  // there is search text as well it reads "Add all shown", because the list is then only part of
  // the folder.
  const addAll = (
    <Tooltip
      text={
        narrowed
          ? 'Add every song shown in the library list to the playlist'
          : 'Choose a folder, or search, to add every song shown'
      }
    >
      <span>
        <Button size="compact" icon={ListPlus} disabled={!narrowed || shown.length === 0} onClick={onAddAll}>
          {folder && !searching ? 'Add all from folder' : 'Add all shown'} ({shown.length})
        </Button>
      </span>
    </Tooltip>
  );
  return (
    <SongPanel
      label="Search the library by"
      search={search}
      onSearch={onSearch}
      filter={
        hasFolders && (
          <Reserved shown={folders !== null} className="flex min-w-0 flex-1 items-center gap-2">
            <span className="shrink-0 font-semibold text-small">Folder</span>
            <Select
              aria-label="Show the songs in folder"
              value={folder}
              options={[
                { value: '', label: 'All folders' },
                ...(folders ?? []).map((path) => ({ value: path, label: path })),
              ]}
              onChange={onFolder}
            />
          </Reserved>
        )
      }
    >
      <TickTable
        label="Library"
        head={<PanelHeading action={hasFolders && folders !== null && addAll}>Library ({shown.length})</PanelHeading>}
        rows={shown}
        rowId={({ id }) => id}
        rowName={({ title }) => title}
        ticked={ticked}
        onTick={onTick}
      >
        {(song) => <SongWording {...song} />}
      </TickTable>
    </SongPanel>
  );
};
