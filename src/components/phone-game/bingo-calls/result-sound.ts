import { errorMessage } from '../../../../lib/common/error-message.ts';

/** The sound of a verdict. It leaves the sound bar's own alone. */
let playing: HTMLAudioElement | null = null;
/** A sound whose address comes after it was stopped stays silent. */
let start = 0;

export const stopResultSound = () => {
  start += 1;
  playing?.pause();
  playing = null;
};

export const playResultSound = async (file: string | null) => {
  stopResultSound();
  if (!file) return;
  const mine = start;
  try {
    const url = await coreAPI.system.getFileURL(file);
    if (mine !== start) return;
    const audio = new Audio(url);
    playing = audio;
    audio.addEventListener('error', () =>
      console.error(`[bingo-calls] result audio failed (MediaError ${audio.error?.code}):`, file),
    );
    audio.play().catch((error) => console.error('[bingo-calls] result audio play() rejected:', errorMessage(error)));
  } catch (error) {
    console.error('[bingo-calls] could not resolve result audio path:', errorMessage(error));
  }
};
