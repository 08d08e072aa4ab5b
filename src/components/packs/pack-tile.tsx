/*
 * Lays out playlists in a grid with as many columns of at least 17rem as fit, and writes each
 * one's name, with its description only if it has one.
 */
import type { ReactNode } from 'react';
import type { PackPlaylist } from '../../../lib/common/packs/pack.ts';

export const PackTiles = ({ children }: { children: ReactNode }) => (
  <ul className="grid grid-cols-[repeat(auto-fill,minmax(17rem,1fr))] gap-3">{children}</ul>
);

export const PlaylistWords = ({ playlist: { name, description } }: { playlist: PackPlaylist }) => (
  <span className="min-w-0 flex-1">
    <span className="wrap-anywhere block font-semibold text-lead">{name}</span>
    {description && <span className="wrap-anywhere block text-muted text-small">{description}</span>}
  </span>
);
