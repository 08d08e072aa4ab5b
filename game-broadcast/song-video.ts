import type { ProjectedSong } from '../lib/common/game/projector-messages.ts';
import { fileOf } from '../lib/common/game/song-address.ts';
import { showSongWords } from './artist-title.ts';
import { type Clock, clockFrom, clockSettingOff, followClock } from './follow-clock.ts';
import { updateGameNameOverlay } from './game-name.ts';
import { changeDisplaySettings } from './host-settings.ts';
import { layer } from './layer.ts';
import { hideLogo, showHostPicture } from './logo.ts';
import { refreshPlayedList } from './played-list.ts';
import { turns } from './turns.ts';

/** The song's picture. Its sound, and its time, are those of the console's own player. */
let video = layer<HTMLVideoElement>('game-video-player');
/** Has the next song ready while this one plays. */
let waiting = layer<HTMLVideoElement>('next-game-video');
/** A song has a turn until it is over, and one for each time that it sets off. */
const takeSong = turns();
const takeStart = turns();

/** The path of the song that is being set up. */
let settingUp: string | null = null;
/** The console's player while it runs. */
let clock: Clock | null = null;

/** A song further off than this goes to where the console's player is. */
const OUT_OF_STEP_SECONDS = 0.05;

const hasSong = () => video.hasAttribute('src');

/** As the element reports it, which is not letter by letter what it was given. */
const holds = (player: HTMLVideoElement, address: string) => {
  const wanted = URL.parse(address)?.href;
  return wanted === player.src || wanted === fileOf(player.src);
};

const empty = (player: HTMLVideoElement) => {
  player.pause();
  player.removeAttribute('src');
  player.load();
};

/** The next song, ready to start at once. */
export const preloadVideo = (address: string) => {
  if (holds(waiting, address) && !waiting.error) return;
  waiting.src = address;
  waiting.classList.add('unseen');
};

/** Puts a song in the place of the one before, unless it is the same. */
const load = (address: string) => {
  if (holds(video, address)) return;
  preloadVideo(address);
  const last = video;
  [video, waiting] = [waiting, last];
  [video.id, last.id] = [last.id, video.id];
  video.after(last);
  empty(last);
};

// A song is seen from where it starts, not while it gets there.
for (const player of [video, waiting]) player.addEventListener('playing', () => player.classList.remove('unseen'));

const isOutOfStep = (position: number) => Math.abs(video.currentTime - position) > OUT_OF_STEP_SECONDS;

const follow = (player: Clock) => {
  clock = player;
  followClock(video, player, takeStart()).catch((error) => console.error('Play error:', error));
};

/** Answers where the console's player was, if it ran. */
const standStill = () => {
  const position = clock?.();
  clock = null;
  takeStart();
  video.pause();
  return position;
};

export const playGameVideo = async ({ path, startTime = 0, isAudio = false, ...song }: ProjectedSong) => {
  if (path === settingUp) {
    console.log('BROADCAST: Play in progress, skipping duplicate');
    return;
  }
  const isLast = takeSong();
  clock = clockSettingOff(startTime);
  settingUp = path;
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
    if (clock) follow(clock);
    else video.currentTime = startTime;
    changeDisplaySettings(displaySettings);
    updateGameNameOverlay();
    showSongWords(song, gameSettings, displaySettings);
    await refreshPlayedList();
  } finally {
    if (isLast()) settingUp = null;
  }
};

export const clearGameVideo = () => {
  takeSong();
  standStill();
  settingUp = null;
  empty(video);
};

export const playOrPause = (wanted: 'play' | 'pause') => {
  if (wanted !== 'play') {
    const position = standStill();
    // An empty player would keep the place for the song that it gets later.
    if (hasSong() && position !== undefined && isOutOfStep(position)) video.currentTime = position;
  } else if (hasSong()) follow(clockSettingOff(video.currentTime));
  else console.warn('No video source set, ignoring play request');
};

export const syncVideoTime = ({ currentTime }: { currentTime: number }) => {
  if (!hasSong()) return;
  const apart = Math.abs(video.currentTime - currentTime).toFixed(2);
  console.log(`Console ${currentTime.toFixed(2)}, here ${video.currentTime.toFixed(2)}, ${apart} apart`);
  if (!isOutOfStep(currentTime)) return;
  if (clock) follow(clockFrom(currentTime));
  else video.currentTime = currentTime;
};

export const showVideo = (shown: boolean) => {
  video.hidden = !shown;
};
