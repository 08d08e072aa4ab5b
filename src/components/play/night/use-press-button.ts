/*
 * Turns a press into button props, following playback through `usePlayback` and the night through
 * the store, so `disabled` keeps up with both.
 */
import { useStore } from 'zustand';
import { playStore } from '../play-store.ts';
import { usePlayback } from '../use-playback.ts';
import type { ButtonPress } from './presses.ts';

export const usePressButton = ({ icon, label, isAllowed, act }: ButtonPress) => {
  const night = useStore(playStore);
  return {
    icon: usePlayback(icon),
    label: usePlayback(label),
    disabled: !usePlayback((game) => isAllowed(game, night)),
    onClick: act,
  };
};
