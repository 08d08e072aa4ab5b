import type { Tune } from './tunes.ts';

export const SAMPLE_RATE = 22_050;

const SEMITONES: Readonly<Record<string, number>> = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };
const SHIFTS: Readonly<Record<string, number>> = { '^': 1, _: -1, "'": 12, ',': -12 };

/** In a note's words: its pitch in semitones above middle C, or null for a rest, and its length. */
export const readNotes = (notes: string): { pitch: number | null; length: number }[] =>
  Array.from(notes.matchAll(/([\^_]?)([A-Ga-gz])([',]?)(\d*)/g), ([, sharp = '', letter = '', octave = '', length]) => {
    const base = SEMITONES[letter.toUpperCase()];
    const small = letter === letter.toLowerCase() ? 12 : 0;
    return {
      pitch: base === undefined ? null : base + small + (SHIFTS[sharp] ?? 0) + (SHIFTS[octave] ?? 0),
      length: Number(length || 1),
    };
  });

/** A string that is plucked, with the one an octave below sounding along. */
const pluck = (samples: Float32Array, from: number, pitch: number, seconds: number) => {
  const turn = (2 * Math.PI * 261.63 * 2 ** (pitch / 12)) / SAMPLE_RATE;
  const end = Math.min(samples.length, from + Math.round((seconds + 0.25) * SAMPLE_RATE));
  for (let at = from; at < end; at += 1) {
    const age = at - from;
    const loudness = Math.min(1, age / 100, (end - at) / 2000) * Math.exp((-2.2 * age) / SAMPLE_RATE);
    const angle = turn * age;
    const tone = Math.sin(angle) + 0.4 * Math.sin(2 * angle) + 0.2 * Math.sin(3 * angle) + 0.5 * Math.sin(angle / 2);
    samples[at] = (samples[at] ?? 0) + 0.22 * loudness * tone;
  }
};

/** Plays a tune again and again until its time is up. */
export const play = ({ notes, pace }: Pick<Tune, 'notes' | 'pace'>, seconds: number): Int16Array => {
  const samples = new Float32Array(seconds * SAMPLE_RATE);
  const score = readNotes(notes);
  for (let time = 0; time < seconds; ) {
    for (const { pitch, length } of score) {
      const lasts = (length * 60) / pace;
      if (pitch !== null) pluck(samples, Math.round(time * SAMPLE_RATE), pitch, lasts);
      time += lasts;
    }
  }
  return Int16Array.from(samples, (sample) => Math.max(-1, Math.min(1, sample)) * 32_767);
};
