/*
 * Lists the owned playlists as tiles, each with one icon button per kind of file. A press asks
 * coreAPI for that file and reports the outcome in a toast. A single state value says which file
 * is under way; it marks that button as busy and disables the buttons of every tile until the
 * answer comes.
 */
import { FileText, ListPlus, type LucideIcon, Package } from 'lucide-react';
import { useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { PackDownload, PackPlaylist } from '../../../lib/common/packs/pack.ts';
import { EmptyState, IconButton, toast } from '../../ui/index.ts';
import { PackTiles, PlaylistWords } from './pack-tile.tsx';

/**
 * The type is sent with the request and is also half of the key that marks a running download.
 */
const PACK_DOWNLOADS: readonly { type: PackDownload; label: string; icon: LucideIcon }[] = [
  { type: 'song-list', label: 'Song List & Sourcing Guide', icon: FileText },
  { type: 'extension', label: 'Playlist Extension', icon: ListPlus },
  { type: 'export', label: 'Playlist Export (zip)', icon: Package },
];

/** The playlists of the pack, each with its files. One file is fetched at a time. */
export const OwnedPlaylists = ({ playlists }: { playlists: readonly PackPlaylist[] }) => {
  // Slug and type joined by a space, such as 'd extension', or null when nothing is being fetched.
  const [downloading, setDownloading] = useState<string | null>(null);

  const download = async (slug: string, type: PackDownload) => {
    setDownloading(`${slug} ${type}`);
    // A rejected call becomes an ordinary answer. It names canceled as undefined so that the check
    // below can read that field on either shape.
    const answer = await coreAPI.ostrelPack
      .download(slug, type)
      .catch((error) => ({ error: errorMessage(error), canceled: undefined }));
    // Cleared before the outcome is looked at, so the buttons come back after success, failure and
    // cancelling alike.
    setDownloading(null);
    // Cancelling is neither a success nor a failure, so no toast appears.
    if (answer.canceled) return;
    if (answer.error === undefined) toast({ title: 'Download complete', description: answer.filePath });
    else toast({ title: 'Download failed', description: answer.error, variant: 'destructive' });
  };

  if (!playlists.length) {
    return (
      <EmptyState
        icon={Package}
        title="No playlists yet. If you've just purchased, give it a moment and reopen this page."
      />
    );
  }
  return (
    <PackTiles>
      {playlists.map((playlist) => (
        <li key={playlist.slug} className="flex flex-col gap-1 rounded-card border border-line bg-surface p-4">
          <PlaylistWords playlist={playlist} />
          <span className="-mb-2 -ml-2 flex">
            {PACK_DOWNLOADS.map(({ type, label, icon }) => (
              <IconButton
                key={type}
                icon={icon}
                label={label}
                aria-label={`${label} — ${playlist.name}`}
                compact
                busy={downloading === `${playlist.slug} ${type}`}
                disabled={downloading !== null}
                onClick={() => download(playlist.slug, type)}
              />
            ))}
          </span>
        </li>
      ))}
    </PackTiles>
  );
};
