/** Where a player elsewhere is by now, in seconds of its song. */
export type Clock = () => number;

/** The clock of a player that is at `position` now and plays on. */
export const clockFrom = (position: number): Clock => {
  const since = performance.now();
  return () => position + (performance.now() - since) / 1000;
};

/** So far off, a song gets in step by its speed, which nobody sees. */
const UNSEEN_SECONDS = 0.2;
const CORRECTION_SECONDS = 1;
/** A song that has just been set off needs a moment until its own clock can be trusted. */
const SETTLING_SECONDS = 0.1;
const CORRECTIONS = 3;
const JUMPS = 4;

/** What the last jump within a song took. It depends on the machine and the files: from a few frames to a second. */
let jumpSeconds = 0.1;

const wait = (seconds: number) => new Promise((done) => setTimeout(done, seconds * 1000));

const eitherEvent = (video: HTMLVideoElement, ...names: string[]) =>
  new Promise((done) => {
    for (const name of names) video.addEventListener(name, done, { once: true });
  });

/**
 * Plays a song in step with the clock. As a jump takes its time, it goes to where the clock will be afterwards, and waits
 * there for it. `isWanted` tells whether the song is still to follow.
 */
export const followClock = async (video: HTMLVideoElement, clock: Clock, isWanted: () => boolean): Promise<void> => {
  const late = () => clock() - video.currentTime;

  for (let jumps = 0; jumps < JUMPS && !video.error && Math.abs(late()) > UNSEEN_SECONDS; jumps++) {
    video.pause();
    const begun = performance.now();
    video.currentTime = clock() + jumpSeconds;
    await eitherEvent(video, 'seeked', 'error');
    jumpSeconds = (performance.now() - begun) / 1000;
    if (isWanted()) await wait(-late());
    if (!isWanted()) return;
  }

  await video.play();
  for (let corrections = 0; corrections < CORRECTIONS; corrections++) {
    await wait(SETTLING_SECONDS);
    if (!isWanted()) return;
    video.playbackRate = Math.min(Math.max(1 + late() / CORRECTION_SECONDS, 0.5), 2);
    await wait(CORRECTION_SECONDS);
    video.playbackRate = 1;
  }
};
