/** A 44-byte recording of nothing. */
const SILENCE = 'data:audio/wav;base64,UklGRiQAAABXQVZFZm10IBAAAAABAAEARKwAAIhYAQACABAAZGF0YQAAAAA=';
const VIBRATION_MS = 200;

/** One player for everything: phones let a script play only what has played inside a touch before. */
const player = new Audio();
let unlocked = false;

const unlockAudio = () => {
  if (unlocked) return;
  player.src = SILENCE;
  player.play().then(
    () => {
      unlocked = true;
    },
    () => {},
  );
};

export const unlockAudioOnTouch = () => {
  for (const event of ['touchend', 'click']) document.addEventListener(event, unlockAudio, { once: true });
};

export const playWinSound = () => {
  player.src = '/win-sound.mp3';
  player.play().catch((error) => console.warn('The win sound did not play:', error));
  navigator.vibrate?.(VIBRATION_MS);
};
