import type { ReactNode } from 'react';
import { Navigate } from 'react-router';
import { useStore } from 'zustand';
import { usePlayback } from '../play/use-playback.ts';
import { accountStore } from './account-store.ts';

/**
 * Shows a screen only while the host is signed in; the end of the session replaces it at once. Not so in the middle of a game,
 * which would fall silent with its screen: it plays on behind the sign-in.
 */
export const RequireSignIn = ({ children }: { children: ReactNode }) => {
  const { initialized, hasToken } = useStore(accountStore);
  const isGameStarted = usePlayback((game) => game.isGameStarted);
  if (!initialized) return null;
  return hasToken || isGameStarted ? children : <Navigate to="/login" replace />;
};
