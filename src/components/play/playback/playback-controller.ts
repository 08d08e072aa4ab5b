import { startingAt } from '../../../../lib/common/game/song-address.ts';
import type { QueuedSong } from '../../../../lib/common/game/songs.ts';
import { sharedRun } from '../../../../lib/common/shared-run.ts';
import { clipTimeLine, formatClock } from '../clip-plan.ts';
import { putGameAway } from './end-of-game.ts';
import { findGapSound, type GapSound, playGapSound } from './gap-sound.ts';
import type { PlaybackProblem, PlaybackSnapshot } from './playback-snapshot.ts';
import { clipFrom, type PlayingSong, putOnPlayer } from './playing-song.ts';
import type { QueueMove } from './queue-order.ts';
import { leadRoom, type RoomLead, readSongSettings, type SongSettings } from './room.ts';
import { screenCover } from './screen-cover.ts';
import { isFileThere, type SongFile } from './song-file.ts';
import { after, every, pressGuard } from './timers.ts';
import { TonightsSongs } from './tonights-songs.ts';
import { type TwoPlayers, twoPlayers } from './two-players.ts';

const GAP_MS = 50;
const TICK_MS = 1000;
/** A song that has just set off gets the computer to itself. */
const AHEAD_MS = 1000;
const LOOKS_FOR_FILE_MS = 2000;

const NO_FILE = 'its file was not found';
const UNREADABLE = 'its file could not be read';

const songText = ({ artist, title }: QueuedSong) => `${artist} - ${title}`;

/**
 * Advances a game. The console's video element is its clock and its sound; the Game Window is told to follow. It lives as long
 * as the page, whatever screen is shown.
 *
 * One song at a time: every song, with the gap before it, is a run with a signal of its own, which the next run aborts. Whoever
 * has waited for an answer looks at the signal before going on.
 */
export class PlaybackController {
  isGameStarted = false;
  isPlaying = false;
  gameHistoryId: string | null = null;
  playlistName: string | null = null;

  #players: TwoPlayers | null = null;
  readonly #listeners = new Set<(snapshot: PlaybackSnapshot) => void>();
  readonly #presses = pressGuard({ start: 1000, next: 500, playPause: 400 });
  readonly #songs = new TonightsSongs(() => {
    this.#tell();
    this.#loadAhead();
  });
  readonly #cover = screenCover(() => this.emit());

  #run = new AbortController();
  /** The next song is on its way. */
  #inGap = false;
  /** Paused in a gap: the next song waits until the host plays on. */
  #hold: PromiseWithResolvers<void> | null = null;
  /** Out of the queue; it may not be on the player yet, or not any more. */
  #current: QueuedSong | null = null;
  #song: PlayingSong | null = null;
  #room: RoomLead | null = null;
  #gapSound: GapSound | null = null;
  #clipNext = clipFrom(null);
  #problem: PlaybackProblem | null = null;
  /** No song was heard since one whose file could not be read. */
  #afterUnreadable = false;

  get queue() {
    return this.#songs.queue;
  }

  /** This round's songs, the newest first. */
  get played() {
    return this.#songs.played;
  }

  /** A song plays, or will by itself: only a pause holds it. */
  get playsOn(): boolean {
    return this.isPlaying || (this.#inGap && !this.#hold) || this.#song?.isLoading() === true;
  }

  /**
   * Takes the place of the Play Game screen's two players, or null when the screen goes: the song goes with it, and Next
   * continues the game.
   */
  readonly attach = (place: HTMLElement | null) => {
    if (this.#players && this.isGameStarted) {
      const unheard = this.#unheard();
      if (unheard) this.#songs.putBack(unheard);
      this.#beginRun();
      coreAPI.game.sendToWindow('play-pause', 'pause');
      this.#tell();
    }
    this.#players = place && twoPlayers(place);
    this.#loadAhead();
  };

  subscribe(listener: (snapshot: PlaybackSnapshot) => void) {
    this.#listeners.add(listener);
    listener(this.snapshot());
    return () => {
      this.#listeners.delete(listener);
    };
  }

  snapshot(): PlaybackSnapshot {
    const { isGameStarted, isPlaying, playsOn, queue, played, playlistName, gameHistoryId } = this;
    return {
      isGameStarted,
      isPlaying,
      playsOn,
      isFading: this.#song?.isFading() === true,
      waitsFor: this.#waitsFor(),
      queue,
      played,
      currentSong: this.#current && songText(this.#current),
      nextSong: queue[0] ? songText(queue[0]) : null,
      durationDisplay: this.#song ? clipTimeLine(this.#song.plan(), this.#song.elapsed()) : formatClock(0),
      playlistName,
      gameHistoryId,
      overlayImageUrl: this.#cover.imageUrl(),
      clipBadge: this.#clipNext.on ? `Clip mode: ${this.#clipNext.seconds} s` : null,
      problem: this.#problem,
      whyNotStored: this.#songs.whyNotStored,
    };
  }

  emit() {
    const snapshot = this.snapshot();
    for (const listener of this.#listeners) listener(snapshot);
  }

  refreshFromDb() {
    return this.#songs.refresh();
  }

  shuffleQueue() {
    return this.#songs.shuffle();
  }

  moveQueueItem(index: number, move: QueueMove) {
    return this.#songs.move(index, move);
  }

  /** Tonight's playlist, as the room and the host's phone read it. */
  showPlaylist(name: string) {
    this.playlistName = name;
    coreAPI.game.sendToWindow('update-game-name', name);
    this.#tell();
  }

  async loadClipSettings() {
    this.#clipNext = await coreAPI.settings.getGame().then(clipFrom, () => this.#clipNext);
    this.emit();
  }

  async start(playlistId: string | null) {
    if (this.isGameStarted || !this.#presses.accept('start')) return;
    // A round that was cut off after its last song has cards to check.
    if (!this.queue.length && !this.played.length) throw new Error('Queue is empty');
    this.isGameStarted = true;
    const signal = this.#beginGap();
    coreAPI.game.preloadBroadcastFirst();
    const file = this.#load(signal);
    try {
      const [history, gapSound] = await Promise.all([
        playlistId ? coreAPI.game.recordHistory(playlistId) : null,
        findGapSound(),
        this.#songs.ordered(),
      ]);
      if (signal.aborted) return;
      this.gameHistoryId = history?.id ?? null;
      this.#gapSound = gapSound;
    } catch (error) {
      if (signal.aborted) return;
      this.isGameStarted = false;
      this.#beginRun();
      this.#players?.empty();
      throw error;
    } finally {
      this.emit();
    }
    await this.#playNext(file, signal);
  }

  togglePlayPause() {
    // With nothing on the player, only the next song can play.
    if (!this.#inGap && !this.#song) return this.skipToNext();
    if (!this.#presses.accept('playPause')) return;
    if (this.playsOn) return this.pauseForCheck();
    this.#playOn();
  }

  /** The game stays paused until the host plays on, also when the next song was on its way. */
  pauseForCheck() {
    if (this.#inGap) this.#hold ??= Promise.withResolvers();
    this.#song?.pause();
    this.isPlaying = false;
    coreAPI.game.sendToWindow('play-pause', 'pause');
    this.#tell();
  }

  /** A song that is on its way is not skipped unless it takes long. */
  skipToNext() {
    if (this.#inGap) return this.#playOn();
    if (this.#song?.isComing()) return;
    const isOver = !this.#current && !this.queue.length;
    if (this.isGameStarted && !isOver && this.#presses.accept('next')) this.#advance();
  }

  fadeToNext() {
    if (!this.isPlaying) return this.skipToNext();
    this.#song?.fadeOut();
    this.emit();
  }

  /** A Game Window that opens in the middle of a song joins in. */
  showInRoom() {
    this.#room?.showAgain();
    after(AHEAD_MS, () => this.#loadAhead(), this.#run.signal);
  }

  /** Falls silent at once, then puts the game away. Throws what went wrong with that; the game is over all the same. */
  readonly stop = sharedRun(async () => {
    const signal = this.#beginRun();
    this.#players?.empty();
    this.#songs.clear();
    this.#current = null;
    this.#problem = null;
    this.emit();
    coreAPI.game.sendToWindow('hide-artist-title-overlay');
    this.#cover.showLogo(signal);
    try {
      await putGameAway();
    } finally {
      // The last song's record may have been read back meanwhile.
      this.#songs.clear();
      this.isGameStarted = false;
      this.gameHistoryId = null;
      this.playlistName = null;
      this.#tell({ reset: true });
    }
  });

  /** Tells the screen and the host's phone. A song that has only just been taken has played for no time: a reset. */
  #tell({ reset = false } = {}) {
    const { playsOn, isGameStarted, playlistName, queue, played } = this;
    const { currentSong, nextSong } = this.snapshot();
    coreAPI.remote.sendStatus({
      isPlaying: playsOn,
      isGameStarted,
      currentSong: currentSong ?? '',
      nextSong: nextSong ?? '',
      durationDisplay: formatClock(reset || !this.#song ? 0 : this.#song.elapsed()),
      playlistName,
      queueCount: queue.length,
      playedCount: played.length,
    });
    this.emit();
  }

  #waitsFor() {
    if (!this.isGameStarted || this.playsOn) return null;
    if (this.#inGap || this.#song) return 'play';
    return this.queue.length ? 'next' : null;
  }

  /** Whatever is under way ends here. */
  #beginRun() {
    this.#run.abort();
    this.#run = new AbortController();
    this.#inGap = false;
    this.#hold = null;
    this.#song = null;
    this.#room = null;
    this.isPlaying = false;
    return this.#run.signal;
  }

  #beginGap() {
    const signal = this.#beginRun();
    this.#inGap = true;
    this.#problem = null;
    this.#players?.playing().pause();
    coreAPI.game.sendToWindow('clear-game-video');
    return signal;
  }

  #unheard() {
    return this.#song && !this.#song.isHeard() ? this.#current : null;
  }

  /** Ends the song. The next one loads during the gap and starts after it. */
  async #advance() {
    // Cut off before anyone heard it, it does not come again.
    const unheard = this.#unheard();
    if (unheard) this.#songs.drop(unheard);
    const signal = this.#beginGap();
    coreAPI.game.sendToWindow('hide-artist-title-overlay');
    const file = this.#load(signal);
    await Promise.all([this.#cover.showLogo(signal), this.#gap(signal)]);
    await this.#playNext(file, signal);
  }

  #gap(signal: AbortSignal) {
    if (this.#gapSound) return playGapSound(this.#gapSound, signal);
    return new Promise<void>((resolve) => after(GAP_MS, resolve, signal));
  }

  /** Where the next song's file is and where in it the song starts. */
  async #nextAddress() {
    const file = await this.#songs.nextFile();
    return { file, address: file && startingAt(file.url, this.queue[0]?.startTime) };
  }

  /** Loads the next song on both screens while nothing depends on it. */
  async #loadAhead() {
    const { signal } = this.#run;
    const { address } = await this.#nextAddress();
    if (!address || signal.aborted || this.#inGap) return;
    this.#players?.prepare(address);
    coreAPI.game.sendToWindow('preload-video', address);
  }

  /** Puts the next song on. It comes before everything that can wait, such as what the screen shows. */
  async #load(signal: AbortSignal) {
    const { file, address } = await this.#nextAddress();
    if (signal.aborted || !this.#players) return null;
    if (address) {
      this.#players.change(address);
      coreAPI.game.sendToWindow('preload-video', address);
    } else {
      this.#players.empty();
    }
    this.emit();
    return file;
  }

  async #playNext(loading: Promise<SongFile | null>, signal: AbortSignal) {
    const file = await loading;
    let settings: SongSettings | null;
    do {
      await this.#hold?.promise;
      settings = await readSongSettings().catch(() => null);
    } while (this.#hold);
    const player = this.#players?.playing();
    if (signal.aborted || !player) return;
    // From here to the song's start nothing waits, so no press can come in between.
    this.#inGap = false;
    const song = this.#songs.take();
    this.#current = song;
    if (!song) this.#tell({ reset: true });
    else if (file && settings) this.#play(player, song, file, settings, signal);
    else this.#putOff(song, file ? 'the settings could not be read' : NO_FILE);
  }

  #play(player: HTMLVideoElement, song: QueuedSong, file: SongFile, settings: SongSettings, signal: AbortSignal) {
    this.#cover.showSong(file.isAudio ? settings.general.music_image_file : null, signal);
    const room = leadRoom(player, song, file, settings, signal);
    this.#room = room;
    this.#clipNext = clipFrom(settings.game);
    this.#song = putOnPlayer(player, {
      startTime: song.startTime,
      clip: this.#clipNext,
      fadeInSeconds: Number(settings.game.fade_in_fade_out ?? 0),
      signal,
      onSounded: () => {
        this.isPlaying = true;
        this.#afterUnreadable = false;
        room.follow();
        coreAPI.game.songPlayed(song.videoId);
        this.#record(song);
        every(TICK_MS, () => this.#tell(), signal);
        every(LOOKS_FOR_FILE_MS, () => this.#song?.isStarved() && this.#lookForFile(song, file, signal), signal);
        after(AHEAD_MS, () => this.#loadAhead(), signal);
        this.emit();
      },
      onRefused: () => this.#passOver(song, file, signal),
      onEnded: () => {
        // A press on Next at this moment is meant for the song that has just ended.
        this.#presses.accept('next');
        this.#advance();
      },
    });
    this.#song.play();
    this.#tell({ reset: true });
  }

  async #record(song: QueuedSong) {
    await this.#songs.record(song);
    coreAPI.game.sendToWindow('refresh-played');
    this.emit();
  }

  /**
   * Nobody has heard the song, so it comes again at the end. One bad file is passed over; two in a row are a bad drive, as is a
   * file that is gone, and then the next ones are not tried.
   */
  async #passOver(song: QueuedSong, { path }: SongFile, signal: AbortSignal) {
    const isThere = await isFileThere(path);
    if (signal.aborted) return;
    if (!isThere || this.#afterUnreadable) return this.#putOff(song, isThere ? UNREADABLE : NO_FILE);
    this.#afterUnreadable = true;
    this.#songs.putOff(song);
    this.#song = null;
    this.#advance();
  }

  /** The song has run dry: when its drive was pulled out, it would stand still for ever. */
  async #lookForFile(song: QueuedSong, { path }: SongFile, signal: AbortSignal) {
    const isThere = await isFileThere(path);
    if (!signal.aborted && !isThere) this.#waitForHost(song, NO_FILE);
  }

  /** The song comes again later. */
  #putOff(song: QueuedSong, reason: string) {
    this.#songs.putOff(song);
    this.#waitForHost(song, reason);
  }

  /** Nothing plays, and the room looks at the logo, until the host presses Next. */
  #waitForHost(song: QueuedSong, reason: string) {
    const signal = this.#beginRun();
    this.#players?.empty();
    this.#current = null;
    this.#problem = { song: songText(song), reason };
    coreAPI.game.sendToWindow('clear-game-video');
    coreAPI.game.sendToWindow('hide-artist-title-overlay');
    this.#cover.showLogo(signal);
    this.#tell({ reset: true });
  }

  #playOn() {
    this.#hold?.resolve();
    this.#hold = null;
    if (this.#song) {
      this.#song.play();
      this.isPlaying = this.#song.isHeard();
      coreAPI.game.sendToWindow('play-pause', 'play');
    }
    this.#tell();
  }
}
