import { useEffect, useState } from 'react';
import { playEngine } from './play-engine.ts';

/** The game as the controller last told it: at every change, and every second while a song plays. */
export const usePlayback = () => {
  const [snapshot, setSnapshot] = useState(() => playEngine.snapshot());
  useEffect(() => playEngine.subscribe(setSnapshot), []);
  return snapshot;
};
