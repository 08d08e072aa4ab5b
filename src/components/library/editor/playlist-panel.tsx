/*
 * Draws the playlist side of the editor: a search above a table of songs that can be ticked, with
 * a start time button on each row. It holds no state of its own. The entries in view, the ticks
 * and the search come in as props, and what the host does goes back out through the callbacks, so
 * the parent decides which entries a search leaves in view.
 */
import { Clock } from 'lucide-react';
import { Button } from '../../../ui/index.ts';
import { clockText } from '../song-details.ts';
import { TickTable } from '../tick-table.tsx';
import { type Entry, titleOf } from './playlist-draft.ts';
import { PanelHeading, type Search, SongPanel, SongWording } from './song-panel.tsx';

/** The songs of the playlist, each with the time it starts at. */
export const PlaylistPanel = ({
  shown,
  total,
  ticked,
  onTick,
  search,
  onSearch,
  onTime,
}: {
  shown: readonly Entry[];
  total: number;
  ticked: ReadonlySet<string>;
  onTick: (ticked: ReadonlySet<string>) => void;
  search: Search;
  onSearch: (search: Search) => void;
  onTime: (entry: Entry) => void;
}) => {
  // Without a search, songs that are not shown yet are on their way.
  const searching = search.text.trim() !== '';
  // With 3 of 10 entries in view the heading says "3 of 10" during a search but plain 10 without
  // one, so the number doesn't count up while songs arrive. A search of nothing but spaces counts
  // as none.
  const count = searching && shown.length < total ? `${shown.length} of ${total}` : total;
  return (
    <SongPanel label="Search the playlist by" search={search} onSearch={onSearch}>
      <TickTable
        label="Playlist"
        head={<PanelHeading>Playlist ({count})</PanelHeading>}
        rows={shown}
        rowId={({ videoId }) => videoId}
        rowKey={({ key }) => key}
        rowName={titleOf}
        ticked={ticked}
        onTick={onTick}
        empty={
          total === 0
            ? 'Select songs on the left and add them here.'
            : searching && 'No songs in this playlist match that search.'
        }
      >
        {(entry) => (
          <>
            <SongWording
              filename={entry.videoInfo?.filename ?? ''}
              title={titleOf(entry)}
              artist={entry.videoInfo?.artist}
            />
            <Button
              size="compact"
              look="quiet"
              icon={Clock}
              aria-label={`Start time of ${titleOf(entry)}: ${clockText(entry.startTime)}`}
              className="tabular-nums"
              onClick={() => onTime(entry)}
            >
              {clockText(entry.startTime)}
            </Button>
          </>
        )}
      </TickTable>
    </SongPanel>
  );
};
