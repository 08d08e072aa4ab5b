/** What the playback controller meets in its page: a player, and a core that keeps queue and played songs. Both can be slow. */
import type { QueuedSong } from '../../lib/common/game/songs.ts';

type Delay = () => number;
const after = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

/** How players behave: how long a file takes until it can sound, and which ones can't be played. */
interface Playing {
  loading: Delay;
  readonly broken: Set<string>;
}

const NEWS_MS = 10;

/** As much of a video element as the controller uses. */
class FakePlayer extends EventTarget {
  paused = true;
  volume = 1;
  duration = Number.NaN;
  currentTime = 0;
  readonly HAVE_FUTURE_DATA = 3;
  readyState = 4;
  readonly #playing: Playing;
  #src = '';
  #ready = false;
  #pending: PromiseWithResolvers<void> | null = null;

  constructor(playing: Playing) {
    super();
    this.#playing = playing;
  }

  get error() {
    return this.#ready && this.#playing.broken.has(this.#src);
  }

  get src() {
    return this.#src;
  }

  /** An address with a start lets the player stand there from the first moment on. */
  set src(address: string) {
    const [url = '', start] = address.split('#t=');
    this.#reset(url);
    this.currentTime = Number(start ?? 0);
    after(this.#playing.loading()).then(() => {
      if (this.#src !== url) return;
      this.#ready = true;
      this.duration = 200;
      this.#sound();
    });
  }

  removeAttribute() {
    this.#reset('');
  }

  load() {}

  play(): Promise<void> {
    this.paused = false;
    this.#pending ??= Promise.withResolvers();
    const { promise } = this.#pending;
    if (this.#ready) queueMicrotask(() => this.#sound());
    return promise;
  }

  pause() {
    this.paused = true;
    this.#abort();
  }

  /** Whether the host hears the file at this address. */
  sounds(url: string) {
    return this.#ready && !this.paused && this.#src === url;
  }

  goTo(seconds: number) {
    this.currentTime = seconds;
    this.dispatchEvent(new Event('timeupdate'));
  }

  #reset(url: string) {
    this.#src = url;
    this.#ready = false;
    this.readyState = 4;
    this.paused = true;
    this.duration = Number.NaN;
    this.currentTime = 0;
    this.#abort();
  }

  #abort() {
    this.#pending?.reject(new DOMException('Interrupted', 'AbortError'));
    this.#pending = null;
  }

  #sound() {
    if (this.paused || !this.#pending) return;
    const { resolve, reject } = this.#pending;
    this.#pending = null;
    if (this.error) return reject(new DOMException('No source', 'NotSupportedError'));
    const url = this.#src;
    // The news comes late, as a browser's does: meanwhile the player may have been paused.
    after(NEWS_MS).then(() => {
      if (this.#src !== url) return;
      resolve();
      this.dispatchEvent(new Event('playing'));
    });
  }
}

/** The two players of the Play Game screen, seen as the one that the host hears. */
export class FakeScreen implements Playing {
  loading: Delay = () => 0;
  readonly broken = new Set<string>();
  /** Every song that was heard. */
  readonly heard = new Set<string>();
  #players = [new FakePlayer(this), new FakePlayer(this)];

  constructor() {
    for (const player of this.#players)
      player.addEventListener('playing', () => player.paused || this.heard.add(player.src));
  }

  get firstElementChild() {
    return this.#players[0] as FakePlayer;
  }

  get lastElementChild() {
    return this.#players[1] as FakePlayer;
  }

  append(player: FakePlayer) {
    this.#players = [...this.#players.filter((other) => other !== player), player];
  }

  get src() {
    return this.firstElementChild.src;
  }

  get volume() {
    return this.firstElementChild.volume;
  }

  get currentTime() {
    return this.firstElementChild.currentTime;
  }

  sounds(url: string) {
    return this.firstElementChild.sounds(url) && !this.lastElementChild.sounds(this.lastElementChild.src);
  }

  goTo(seconds: number) {
    this.firstElementChild.goTo(seconds);
  }

  /** Its file can't be read any further, which the browser does not call an error. */
  runDry() {
    this.firstElementChild.readyState = 1;
  }
}

/** The sound between two songs: a second long. */
class FakeSound extends EventTarget {
  static readonly heard = new Set<FakeSound>();
  currentTime = 0;
  volume = 1;

  async play() {
    FakeSound.heard.add(this);
    setTimeout(() => FakeSound.heard.delete(this) && this.dispatchEvent(new Event('ended')), 1000);
  }

  pause() {
    FakeSound.heard.delete(this);
  }
}

Object.assign(globalThis, { Audio: FakeSound });

/** Whether a sound between two songs can be heard. */
export const gapSounds = () => FakeSound.heard.size > 0;

type Row = QueuedSong;

export const fileUrl = (videoId: string) => `file:///songs/${videoId}.mp4`;

/** Stands in for the core: takes effect at once, answers as late as `latency` says. */
export const createFakeCore = (titles: readonly string[]) => {
  let ids = 0;
  const row = (title: string): Row => ({
    id: `row-${++ids}`,
    videoId: title,
    title,
    artist: 'Artist',
    startTime: 10,
    fullVideoPath: `/songs/${title}.mp4`,
  });
  const core = {
    latency: (() => 0) as Delay,
    queue: titles.map(row),
    /** Another playlist, as the host loads it. */
    load: (titles: readonly string[]) => {
      core.queue = titles.map(row);
    },
    /** The newest first, as the core lists them. */
    played: [] as { videoId: string }[],
    /** What went to the Game Window. */
    room: [] as { channel: string; data: unknown }[],
    toldPhones: [] as string[],
    statuses: [] as Record<string, unknown>[],
    calls: [] as string[],
    missingFiles: new Set<string>(),
    game: { current_playlist_id: 'party' } as Record<string, unknown>,
    general: {} as Record<string, unknown>,
    /** Members that fail, by their path. */
    failing: new Set<string>(),
  };
  const answers: Record<string, (...values: never[]) => unknown> = {
    'game.getQueue': () => [...core.queue],
    'game.getPlayed': () => [...core.played],
    'game.clearTables': () => {
      core.queue = [];
      core.played = [];
    },
    'game.removeFromQueue': (id: string) => {
      core.queue = core.queue.filter((song) => song.id !== id);
    },
    'game.addToPlayed': (song: { videoId: string }) => {
      core.played = [song, ...core.played];
    },
    'game.syncQueue': (rows: readonly Row[]) => {
      core.queue = rows.map((song) => ({ ...song, id: `row-${++ids}` }));
    },
    'game.recordHistory': () => ({ success: true, id: 'tonight' }),
    'game.sendToWindow': (channel: string, data: unknown) => void core.room.push({ channel, data }),
    'game.songPlayed': (videoId: string) => void core.toldPhones.push(videoId),
    'settings.getGame': () => core.game,
    'settings.getDisplay': () => ({}),
    'settings.getGeneral': () => core.general,
    'settings.updateGame': (change: object) => void Object.assign(core.game, change),
    'videos.getFullPath': (videoId: string) => `/songs/${videoId}.mp4`,
    'system.getFileURL': (path: string) => `file://${path}`,
    'system.checkFileExists': (path: string) => !core.missingFiles.has(path),
    'sounds.get': () => ({ filename: '/sounds/gong.wav' }),
    'remote.sendStatus': (status: Record<string, unknown>) => void core.statuses.push(status),
    'digital.isActive': () => false,
    'digital.reset': () => ({ success: true }),
  };
  const member =
    (path: string) =>
    (...values: never[]) => {
      core.calls.push(path);
      if (core.failing.has(path)) return Promise.reject(new Error(`${path} failed`));
      const answer = answers[path]?.(...values);
      return after(core.latency()).then(() => answer);
    };
  const namespace = (name: string) => new Proxy({}, { get: (_, key) => member(`${name}.${String(key)}`) });
  Object.assign(globalThis, { coreAPI: new Proxy({}, { get: (_, name) => namespace(String(name)) }) });
  Object.defineProperty(globalThis, 'localStorage', {
    value: { getItem: () => null, removeItem: () => {} },
    configurable: true,
  });
  return core;
};
