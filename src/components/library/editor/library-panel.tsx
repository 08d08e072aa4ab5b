import { ListPlus } from 'lucide-react';
import type { Song } from '../../../../lib/common/library/song.ts';
import { Button, Select, Tooltip } from '../../../ui/index.ts';
import { TickTable } from '../tick-table.tsx';
import { PanelHeading, type Search, SongPanel, SongWording } from './song-panel.tsx';

/** The songs that the playlist doesn't hold yet. */
export const LibraryPanel = ({
  shown,
  ticked,
  onTick,
  search,
  onSearch,
  folders,
  folder,
  onFolder,
  onAddAll,
}: {
  shown: readonly Song[];
  ticked: ReadonlySet<string>;
  onTick: (ticked: ReadonlySet<string>) => void;
  search: Search;
  onSearch: (search: Search) => void;
  folders: readonly string[];
  /** "" for all folders. */
  folder: string;
  onFolder: (folder: string) => void;
  onAddAll: () => void;
}) => {
  const searching = search.text.trim() !== '';
  const narrowed = searching || folder !== '';
  return (
    <SongPanel label="Search the library by" search={search} onSearch={onSearch}>
      {folders.length > 0 && (
        <div className="flex items-center gap-3">
          <span className="shrink-0 font-semibold text-small">Folder</span>
          <Select
            aria-label="Show the songs in folder"
            value={folder}
            options={[{ value: '', label: 'All folders' }, ...folders.map((path) => ({ value: path, label: path }))]}
            onChange={onFolder}
            className="min-w-0 flex-1"
          />
          <Tooltip
            text={
              narrowed
                ? 'Add every song shown in the library list to the playlist'
                : 'Choose a folder, or search, to add every song shown'
            }
          >
            <span>
              <Button icon={ListPlus} disabled={!narrowed || shown.length === 0} onClick={onAddAll}>
                {folder && !searching ? 'Add all from folder' : 'Add all shown'} ({shown.length})
              </Button>
            </span>
          </Tooltip>
        </div>
      )}
      <TickTable
        label="Library"
        head={<PanelHeading>Library ({shown.length})</PanelHeading>}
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
