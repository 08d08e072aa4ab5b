import type { ProjectedSong } from '../lib/common/game/projector-messages.ts';
import { showSongWords } from './artist-title.ts';
import { clockFrom, followClock } from './follow-clock.ts';
import { layer } from './layer.ts';
import { hideLogo, showHostPicture } from './logo.ts';
import { refreshPlayedList } from './played-list.ts';
import { turns } from './turns.ts';

/** The song's picture. Its sound, and its time, are those of the console's own player. */
const video = layer<HTMLVideoElement>('game-video-player');
/** A song has a turn until it is over, and one for each time that it sets off. */
const takeSong = turns();
const takeStart = turns();

/** The path of the song that is being set up. */
let settingUp: string | null = null;
/** The song that is loaded waits for its turn. */
let loadedAhead = false;

/** What differs by more than this from the console's player goes to where that is. */
const OUT_OF_STEP_SECONDS = 0.05;

const hasSong = () => video.hasAttribute('src');

const load = (address: string) => {
  // As the element reports it, which is not letter by letter what it was given.
  if (video.src === URL.parse(address)?.href) return;
  video.src = address;
  video.classList.add('unseen');
};

// A song is seen from where it starts, not while it gets there.
video.addEventListener('playing', () => {
  video.classList.remove('unseen');
  loadedAhead = false;
});

const follow = (position: number) =>
  followClock(video, clockFrom(position), takeStart()).catch((error) => console.error('Play error:', error));

export const playGameVideo = async ({ path, startTime = 0, isAudio = false, ...song }: ProjectedSong) => {
  if (path === settingUp) {
    console.log('BROADCAST: Play in progress, skipping duplicate');
    return;
  }
  const clock = clockFrom(startTime);
  const isLast = takeSong();
  settingUp = path;
  loadedAhead = false;
  try {
    const gameSettings = song.gameSettings ?? (await coreAPI.getGameSettings());
    const displaySettings = song.displaySettings ?? (await coreAPI.getDisplaySettings());
    const address = await coreAPI.getFileURL(path);
    if (!isLast()) return;
    load(address);
    video.hidden = false;
    const hasPicture = isAudio && (await showHostPicture('music_image_file'));
    if (!isLast()) return;
    if (!hasPicture) hideLogo();
    follow(clock());
    showSongWords(song, gameSettings, displaySettings);
    await refreshPlayedList();
  } finally {
    if (isLast()) settingUp = null;
  }
};

/** The next song, ready to start at once. */
export const preloadVideo = (address: string) => {
  takeStart();
  video.pause();
  load(address);
  loadedAhead = true;
};

/** The song is over. One that was loaded ahead is the next one, and stays. */
export const clearGameVideo = () => {
  if (loadedAhead) return;
  takeSong();
  takeStart();
  settingUp = null;
  video.pause();
  video.removeAttribute('src');
  video.load();
};

export const playOrPause = (wanted: 'play' | 'pause') => {
  takeStart();
  if (wanted !== 'play') {
    video.pause();
    return;
  }
  if (!hasSong()) {
    console.warn('No video source set, ignoring play request');
    return;
  }
  video.play().catch((error) => console.error('Play error:', error));
};

export const syncVideoTime = ({ currentTime }: { currentTime: number }) => {
  if (!hasSong()) return;
  const apart = Math.abs(video.currentTime - currentTime);
  console.log(`Console ${currentTime.toFixed(2)}, here ${video.currentTime.toFixed(2)}, ${apart.toFixed(2)} apart`);
  if (apart <= OUT_OF_STEP_SECONDS) return;
  if (video.paused) video.currentTime = currentTime;
  else follow(currentTime);
};

export const showVideo = (shown: boolean) => {
  video.hidden = !shown;
};
