/*
 * Checks the playlist draft from loading to saving, without a window or a core. The first test
 * follows one stored playlist through additions, wording, a start time and the save; the second
 * covers what a draft needs before it can be saved.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { PlaylistWithSongs } from '../../../../lib/common/library/playlist.ts';
import type { Song } from '../../../../lib/common/library/song.ts';
import { draftOf, saveOf, whatIsMissing, withSongs, withStartTime, withWording } from './playlist-draft.ts';

/**
 * Has no duration, so `withStartTime` knows no end for it and keeps the 83 seconds set below.
 */
const song = (id: string) => ({ id, title: `Title ${id}`, filename: `${id}.mp4` }) as Song;

/**
 * The second row stands for a song that the library no longer has; its null start time has to come
 * back as 0.
 */
const stored = {
  id: 'p',
  name: 'Friday',
  isRandomized: 1,
  digital_game_code: 'ABCD',
  videos: [
    { id: 'row1', playlistId: 'p', videoId: 'z', startTime: 30 },
    { id: 'row2', playlistId: 'p', videoId: 'gone', startTime: null },
  ],
} as PlaylistWithSongs;

test('a playlist is saved in its own order, additions last, with the songs the library lost', () => {
  const draft = draftOf({ isEdit: true, playlist: stored });
  // Only 'z' gets wording from the map. 'gone' stays without, and must still be saved in its
  // place.
  const added = withWording(withSongs(draft.entries, [song('b'), song('a')]), new Map([['z', song('z')]]));
  const save = saveOf({ ...draft, name: '  Friday Hits ', entries: withStartTime(added, 'a', 83) });
  assert.deepEqual(
    save.videos.map(({ videoId, startTime }) => [videoId, startTime]),
    [
      ['z', 30],
      ['gone', 0],
      ['b', 0],
      ['a', 83],
    ],
  );
  // Compares everything but the songs strictly, so a field that slipped into the save, such as
  // `entries`, would fail here. The name is expected trimmed.
  const { videos, ...rest } = save;
  assert.deepEqual(rest, { isEdit: true, id: 'p', name: 'Friday Hits', isRandomized: 1, digitalGameCode: 'ABCD' });
});

test('a playlist needs a name and a song', () => {
  const draft = draftOf({ isEdit: false, playlist: null });
  assert.equal(whatIsMissing({ ...draft, name: '  ' }), 'Playlist name is required.');
  assert.equal(whatIsMissing({ ...draft, name: 'Friday' }), 'Add at least one song.');
  assert.equal(whatIsMissing({ ...draft, name: 'Friday', entries: withSongs([], [song('a')]) }), null);
});
