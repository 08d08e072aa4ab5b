import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { playEngine } from './play-engine.ts';
import type { PlaybackSnapshot } from './playback/playback-snapshot.ts';

const playback = createStore(() => playEngine.snapshot());
playEngine.subscribe((snapshot) => playback.setState(snapshot, true));

/** A part of what the controller last told. Whoever uses it is drawn anew only when that part changes, not every second. */
export const usePlayback = <Part>(part: (snapshot: PlaybackSnapshot) => Part): Part => useStore(playback, part);
