/*
 * Replaces or adds one playlist from a file, together with its cards. Checks and questions come
 * first, then one transaction swaps the playlist, and after that the host may relink songs and a
 * report of the videos still missing is written. What could change while the host is answering is
 * checked twice: whether a phone game refuses the import, and whether the playlist is loaded.
 */
import { writeFileSync } from 'node:fs';
import { printedBeforeImport } from '../../lib/cards/checks/deck-texts.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { gamesLost } from '../../lib/common/game/games-lost.ts';
import { nameKey } from '../../lib/common/library/name-key.ts';
import type { PlaylistImportAnswer } from '../../lib/common/transfer/answers.ts';
import { readLibrary } from '../../lib/library/read-library.ts';
import { versionOf } from '../../lib/transfer/configuration-file.ts';
import { isPlaylistFile, type PlaylistFile, playlistReport } from '../../lib/transfer/playlist-file.ts';
import { noteMilestone } from '../account/index.ts';
import { resetLateStarts, row, rows, run, transaction } from '../database/index.ts';
import { announce } from '../events.ts';
import { deleteGameHistory, phoneGameRefusal } from '../game/index.ts';
import { deckPrintedAt, libraryDirectory, missingVideos } from '../library/index.ts';
import { applicationVersion, userDataPath } from '../shell/index.ts';
import type { HostDialogs } from './dialogs.ts';
import { insertPlaylist } from './insert-playlist.ts';
import { acceptVersion, EXPORT_FILTERS } from './questions.ts';
import { readInThread } from './read-in-thread.ts';
import { offerRelink } from './relink.ts';

const NOT_A_PLAYLIST =
  'This file is not a Tavelo Bingo playlist export. Use Import Configuration for full-system files.';

/**
 * Throws, so that it ends the import both when called before the questions and when called inside
 * the transaction, where the throw also keeps the deletion from being reached.
 */
const refuseLoaded = (name: string) => {
  const loaded = row(
    'SELECT 1 FROM playlists WHERE name = ? AND id = (SELECT current_playlist_id FROM game_settings LIMIT 1)',
    name,
  );
  if (loaded) throw new Error(`"${name}" is loaded on Play Game. Load another playlist first, then import.`);
};

const gamesOn = (name: string): string[] =>
  rows<{ id: string }>(
    'SELECT id FROM game_history WHERE playlistId IN (SELECT id FROM playlists WHERE name = ?)',
    name,
  ).map(({ id }) => id);

/** What goes with the playlist that is replaced, said only when players would notice. */
const lossSentence = (games: readonly string[]): string => {
  // Asked for as a preview, since the host has not agreed to anything yet.
  const counts = deleteGameHistory(games, { preview: true });
  if (!counts.success) throw new Error(counts.error);
  // Attendance, wins and card claims must all be zero for the games to go unmentioned; one claimed
  // card is enough to bring the sentence up.
  if (!counts.attendance && !counts.wins && !counts.cardClaims) return '';
  return `\n\nThis ${gamesLost(games.length, counts.players, { playlist: 'the existing playlist' })}`;
};

/** Says when the cards that go were printed. A file with that very deck takes nothing from whoever holds one. */
const printSentence = ({ name, cardsGeneratedAt }: PlaylistFile['playlist']): string => {
  // IS NOT treats null as a value: when the file carries no date, playlists with one still match,
  // where an ordinary unequal sign would match none. Equal dates, or two nulls, are left out.
  const replaced = rows<{ id: string }>(
    'SELECT id FROM playlists WHERE name = ? AND cardsGeneratedAt IS NOT ?',
    name,
    typeof cardsGeneratedAt === 'string' ? cardsGeneratedAt : null,
  );
  // Several playlists may bear the name; the first with a print date speaks for all of them.
  const printedAt = replaced.map(({ id }) => deckPrintedAt(id)).find((at) => at !== null);
  return printedAt ? `\n\n${printedBeforeImport(printedAt)}` : '';
};

/**
 * The required number counts the names listed in the file, not the ones missing here, since
 * nothing has been looked for yet.
 */
const confirm = async (ask: HostDialogs['ask'], { playlist, videos, cards }: PlaylistFile, required: number) => {
  const { name } = playlist;
  const games = gamesOn(name);
  const replaces = row('SELECT 1 FROM playlists WHERE name = ?', name);
  const answer = await ask({
    type: 'question',
    title: 'Import Playlist',
    message: `Import "${name}"? Existing playlist with same name will be overwritten.`,
    detail: `Videos: ${videos.length}\nCards: ${cards.length}\nRequired videos: ${required}${printSentence(playlist)}${games.length ? lossSentence(games) : ''}`,
    buttons: ['Yes, Import', 'Cancel'],
    // There is no safety copy of a playlist that goes: a hasty Enter must not replace it.
    defaultId: replaces ? 1 : 0,
    cancelId: 1,
  });
  return answer === 0;
};

/**
 * Puts the file's playlist in the place of every one of its name, whole or not at all. The games played on those go first,
 * by the one way games go: read anew here, since one may have been played while the host was being asked.
 */
const replacePlaylist = (file: PlaylistFile) =>
  transaction(() => {
    const { name } = file.playlist;
    refuseLoaded(name);
    const games = gamesOn(name);
    const deleted = games.length ? deleteGameHistory(games) : undefined;
    // A refusal by deleteGameHistory comes back as an answer. It is thrown here so that the
    // transaction ends before the playlist is deleted.
    if (deleted?.success === false) throw new Error(deleted.error);
    run('DELETE FROM playlists WHERE name = ?', name);
    const inserted = insertPlaylist(file);
    resetLateStarts();
    return inserted;
  });

const findMissing = async (names: readonly string[], relinked: ReadonlySet<string>, library: string | null) => {
  // With no library folder nothing can be looked up, so every name counts as missing.
  if (!library) return names;
  return missingVideos(
    library,
    names.filter((name) => !relinked.has(nameKey(name))),
  );
};

const writeReport = (report: Omit<Parameters<typeof playlistReport>[0], 'importDate' | 'appVersion'>) => {
  try {
    const text = playlistReport({ ...report, importDate: new Date().toISOString(), appVersion: applicationVersion });
    writeFileSync(userDataPath(`playlist-missing-videos-${Date.now()}.txt`), text);
  } catch (error) {
    console.error('Could not write the missing-videos report:', error);
  }
};

const texts = (values: readonly unknown[]) =>
  values.filter((value): value is string => typeof value === 'string' && value !== '');

/** Brings one playlist with its cards from a file the host picks, and tells which media files are still to be copied. */
export const importPlaylist = async ({ chooseFile, ask }: HostDialogs): Promise<PlaylistImportAnswer> => {
  try {
    const refusal = phoneGameRefusal();
    if (refusal) return refusal;
    const path = await chooseFile({ title: 'Import Playlist', filters: EXPORT_FILTERS });
    if (!path) return { success: false, canceled: true };

    const file = await readInThread(path);
    if (!isPlaylistFile(file)) throw new Error(NOT_A_PLAYLIST);
    const { playlist, videos } = file;
    refuseLoaded(playlist.name);
    const metadata = file.metadata ?? {};
    // A missing or malformed list counts as empty; the songs' own file names are added further
    // down.
    const required = Array.isArray(metadata.requiredVideos) ? texts(metadata.requiredVideos) : [];
    const version = versionOf(metadata);
    const declined = version && (await acceptVersion(ask, version));
    if (declined) return declined;
    if (!(await confirm(ask, file, required.length))) return { success: false, canceled: true };

    const places = await readLibrary('localPlaces', [libraryDirectory(), videos]);
    // Places are matched to songs by position and spread last, so a local place wins over the
    // file's value for the same field.
    const here = { ...file, videos: videos.map((song, index) => ({ ...song, ...places[index] })) };
    const startedMeanwhile = phoneGameRefusal();
    // From here to the end of replacePlaylist nothing is awaited, so no game can start in between.
    if (startedMeanwhile) return startedMeanwhile;
    const { playlistId, newVideoRows, unmapped } = replacePlaylist(here);
    announce('round-changed');

    // Comes before the search, so that songs relinked now are not reported as missing.
    const relinked = await offerRelink(playlistId, playlist.name, ask);
    const songNames = texts(videos.filter((song) => !song.is_demo).map((song) => song.filename));
    const library = libraryDirectory();
    // The set joins both lists without repeats: a.mp4 and b.mp4 required, b.mp4 and c.mp4 among
    // the songs, make three names to look for.
    const missing = await findMissing([...new Set([...required, ...songNames])], relinked, library);
    writeReport({ playlistName: playlist.name, newVideoRows, missing, unmapped, library });
    noteMilestone('playlist_built', { via: 'import' });
    return {
      success: true,
      playlistName: playlist.name,
      missingVideos: missing.length,
      newVideoRows,
      unmappedCells: unmapped.length,
      gridsRemapped: file.cards.length,
    };
  } catch (error) {
    console.error('Playlist import error:', error);
    return { success: false, error: errorMessage(error) };
  }
};
