/*
 * Turns the counts of a finished import into the title, text and colour of a toast. A summary is
 * built as a list of optional parts, each falsy when there is nothing to say, and `join` drops the
 * falsy ones and puts dots between the rest. Single files and whole folders share the counting
 * parts, the notices and the test for files left out, so their wording stays the same. Nothing
 * here shows the toast; callers pass the result on.
 */
import { counted } from '../../../../lib/common/counted.ts';
import type { FolderOutcome, MediaImportCounts } from '../../../../lib/common/library/import.ts';

/** What the host is told after an import, as a toast. */
export interface ImportSummary {
  readonly title: string;
  readonly description: string;
  readonly variant: 'default' | 'destructive';
}

/**
 * `count && text` leaves 0 when the count is zero, and `length > 0 && text` leaves false, so both
 * have to be allowed here and filtered out in `join`.
 */
type Part = string | false | 0;

const join = (parts: readonly Part[]): string => parts.filter(Boolean).join(' · ');

/**
 * Keeps a toast short: the labels a, b, c, d, e give "a, b, c and 2 more", while exactly three
 * labels get no tail.
 */
const firstThree = (labels: readonly string[]): string =>
  labels.slice(0, 3).join(', ') + (labels.length > 3 ? ` and ${labels.length - 3} more` : '');

/** "Song.mp4 (Rock/80s)" for the file Rock/80s/Song.mp4. */
const nameFirst = (label: string): string => {
  const end = label.lastIndexOf('/');
  return end < 0 ? label : `${label.slice(end + 1)} (${label.slice(0, end)})`;
};

/**
 * The plural wording starts at two files. With none, the comparison itself gives false, which
 * `join` leaves out.
 */
const sameNameNotice = (labels: readonly string[]): Part => {
  const files = firstThree(labels.map(nameFirst));
  if (labels.length > 1) {
    return `${files} have the same names as songs already in your library, so playlists use the library's copies. Rename one of each pair if they are different songs.`;
  }
  return (
    labels.length > 0 &&
    `${files} has the same name as a song already in your library, so playlists use the library's copy. Rename one file if they are different songs.`
  );
};

const demoReplacedNotice = (labels: readonly string[]): Part =>
  labels.length > 0 && `Now playing your file instead of the Demo Night recording: ${firstThree(labels)}`;

const folderChangedNotice = (files: number): Part =>
  files > 0 &&
  `The media library folder was changed while adding, so ${files} file(s) were not added. Click Add again to add them.`;

const named = (text: string, labels: readonly string[]): string =>
  labels.length > 0 ? `${text}: ${firstThree(labels)}` : text;

/**
 * Takes a FolderOutcome too, which carries the same counts. Order matters: the parts appear in the
 * toast as listed here.
 */
const countParts = (counts: MediaImportCounts): Part[] => {
  const { duplicates, unreadable, unreadableFiles, errored, erroredFiles, needsArtist } = counts;
  return [
    duplicates && `${duplicates} already in library`,
    unreadable && named(`${unreadable} file(s) unreadable`, unreadableFiles),
    errored && named(`${errored} file(s) failed to import`, erroredFiles),
    needsArtist && `${needsArtist} file(s) need an artist`,
  ];
};

/**
 * Decides the red variant for both summaries. Duplicates and files that need an artist are left
 * out on purpose of the sum: an import that met only those stays 'default', though the text still
 * mentions them.
 */
const leftFiles = ({ unreadable, errored, stopped, differentFiles }: MediaImportCounts): boolean =>
  unreadable + errored + stopped + differentFiles.length > 0;

export const mediaSummary = (counts: MediaImportCounts): ImportSummary => {
  const { added, unreachable, outside, differentFiles, replacedDemo, stopped } = counts;
  return {
    title: `Added ${added} file(s)`,
    description: join([
      ...countParts(counts),
      sameNameNotice(differentFiles),
      unreachable &&
        `${unreachable} file(s) are too deep in your media library folder, or in a hidden folder, and were not added`,
      outside && `${outside} file(s) are no longer in your media library folder and were not added`,
      demoReplacedNotice(replacedDemo),
      folderChangedNotice(stopped),
    ]),
    variant: leftFiles(counts) || unreachable + outside > 0 ? 'destructive' : 'default',
  };
};

/**
 * One to three names are spelled out, four or more become a bare count, as in "4 playlists
 * created". No names give false, so the part vanishes.
 */
const playlistsMade = (names: readonly string[]): Part => {
  if (names.length > 3) return `${names.length} playlists created`;
  return names.length > 0 && `${names.length === 1 ? 'Playlist' : 'Playlists'} created: ${names.join(', ')}`;
};

/** `folders` is how many were asked for, those without a song included. */
export const folderSummary = (outcome: FolderOutcome, folders: number): ImportSummary => {
  const { added, playlists, playlistsFailed, empty, differentFiles, replacedDemo, stopped } = outcome;
  return {
    title: `Added ${added} file(s) from ${counted(folders, 'folder')}`,
    description: join([
      playlistsMade(playlists.map(({ name }) => name)),
      ...countParts(outcome),
      empty.length > 0 && `No songs found in: ${empty.join(', ')}`,
      playlistsFailed.length > 0 && `Playlist not created for: ${playlistsFailed.join(', ')}`,
      sameNameNotice(differentFiles),
      demoReplacedNotice(replacedDemo),
      folderChangedNotice(stopped),
    ]),
    variant: leftFiles(outcome) || playlistsFailed.length > 0 ? 'destructive' : 'default',
  };
};
