/** Where a player elsewhere is by now, in seconds of its song. */
export type Clock = () => number;

/** The clock of a player that is at `position` now and plays on. */
export const clockFrom = (position: number): Clock => {
  const since = performance.now();
  return () => position + (performance.now() - since) / 1000;
};

/** A player says that it plays so long before its time runs: the console's as well as the one here. */
const SETTING_OFF_SECONDS = 0.08;

/** The clock of a player that sets off now. */
export const clockSettingOff = (position: number): Clock => clockFrom(position - SETTING_OFF_SECONDS);

/** Further off than this, a song jumps; nearer, it gets in step by its speed, which hardly anybody sees. */
const JUMP_FROM_SECONDS = 0.2;
const CORRECTION_SECONDS = 1;
/** Less than that, a change of speed would not mend: it costs some time itself. */
const NEAR_SECONDS = 0.03;
const SPEED_CHANGE_SECONDS = 0.02;
const SETTLING_SECONDS = 0.2;
const CORRECTIONS = 4;

/** What the last jump within a song took, which depends on the machine and the files. One slow jump holds up no other song. */
let jumpSeconds = 0.1;
const LONGEST_JUMP_SECONDS = 0.5;

const wait = (seconds: number) => new Promise((done) => setTimeout(done, seconds * 1000));

const eitherEvent = (video: HTMLVideoElement, ...names: string[]) =>
  new Promise((done) => {
    for (const name of names) video.addEventListener(name, done, { once: true });
  });

/** Plays a song in step with the clock, as long as `isWanted` says that it is still to follow. */
export const followClock = async (video: HTMLVideoElement, clock: Clock, isWanted: () => boolean): Promise<void> => {
  const late = () => clock() - video.currentTime;

  /** Goes to where the clock will be by the time the picture is there, and waits for it. */
  const jump = async () => {
    video.pause();
    const begun = performance.now();
    video.currentTime = clock() + jumpSeconds;
    await eitherEvent(video, 'seeked', 'error');
    jumpSeconds = Math.min((performance.now() - begun) / 1000, LONGEST_JUMP_SECONDS);
    await wait(-late() - SETTING_OFF_SECONDS);
  };

  for (let corrections = 0; corrections < CORRECTIONS; corrections++) {
    if (!video.error && Math.abs(late()) > JUMP_FROM_SECONDS) await jump();
    if (!isWanted()) return;
    await video.play();
    await wait(SETTLING_SECONDS);
    if (!isWanted() || Math.abs(late()) < NEAR_SECONDS) return;
    const lost = late() + SPEED_CHANGE_SECONDS;
    video.playbackRate = Math.min(Math.max(1 + lost / CORRECTION_SECONDS, 0.5), 2);
    await wait(CORRECTION_SECONDS);
    video.playbackRate = 1;
  }
};
