/*
 * Sorts the songs that a deletion left behind and words its title. Both functions split the
 * blocked songs with the same test, `hasFailed`, so the numbers in the title agree with the
 * groups.
 */
import type { DeletedSongs, FailedSong, KeptSong } from '../../../lib/common/library/delete-songs.ts';

export type DeleteReport = Pick<DeletedSongs, 'deleted' | 'missing' | 'blocked'>;

/**
 * A type guard: after it, `error` can be read on failed songs and `playlists` on kept ones.
 */
const hasFailed = (song: KeptSong | FailedSong): song is FailedSong => song.reason === 'error';

/** The songs still in the library, each under the one thing the host can do about it. */
export const blockedGroups = ({ blocked }: DeleteReport) => {
  const kept = blocked.filter((song): song is KeptSong => !hasFailed(song));
  return {
    queued: kept.filter(({ inQueue }) => inQueue),
    inPlaylists: kept.filter(({ inQueue }) => !inQueue),
    failed: blocked.filter(hasFailed),
  };
};

export const deleteTitle = ({ deleted, blocked }: DeleteReport): string => {
  const failed = blocked.filter(hasFailed).length;
  const kept = blocked.length - failed;
  // A zero is dropped: three blocked songs with one failure give "2 kept, 1 failed", without
  // failures "3 kept".
  const parts = [kept && `${kept} kept`, failed && `${failed} failed`].filter(Boolean).join(', ');
  return deleted > 0 ? `Deleted ${deleted} file(s) — ${parts}` : `Nothing was deleted — ${parts}`;
};
