/** The host's sound between two songs. */
export type GapSound = HTMLAudioElement;

/** Read once a game; null when the host wants none, or it can't be read. */
export const findGapSound = async (): Promise<GapSound | null> => {
  const { sound_effects, sound_effect_id, sound_effect_volume } = await coreAPI.settings.getGame();
  if (sound_effects !== 1 || !sound_effect_id) return null;
  const effect = await coreAPI.sounds.get(sound_effect_id);
  if (!effect?.filename) return null;
  const sound = new Audio(await coreAPI.system.getFileURL(effect.filename));
  sound.volume = Math.min(1, Math.max(0, sound_effect_volume ?? 1));
  return sound;
};

/** Done when the sound has ended, or cannot be heard. An aborted signal silences it. */
export const playGapSound = async (sound: GapSound, signal: AbortSignal) => {
  const { promise, resolve } = Promise.withResolvers<void>();
  for (const end of ['ended', 'error']) sound.addEventListener(end, () => resolve(), { once: true, signal });
  signal.addEventListener('abort', () => {
    sound.pause();
    resolve();
  });
  sound.currentTime = 0;
  await Promise.all([promise, sound.play().catch(() => resolve())]);
};
