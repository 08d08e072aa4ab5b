import type { ReactNode } from 'react';
import { Navigate } from 'react-router';
import { useStore } from 'zustand';
import { accountStore } from './account-store.ts';

/** Shows a screen only while the host is signed in; the end of the session replaces it at once. */
export const RequireSignIn = ({ children }: { children: ReactNode }) => {
  const { initialized, hasToken } = useStore(accountStore);
  if (!initialized) return null;
  return hasToken ? children : <Navigate to="/login" replace />;
};
