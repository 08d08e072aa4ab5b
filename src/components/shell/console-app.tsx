import { type ComponentType, useEffect, useState } from 'react';
import { MemoryRouter, Navigate, Route, Routes } from 'react-router';
import { screens } from '../../routes.tsx';
import { readAhead } from '../demo-night/demo-night.ts';
import { initialize } from './account-store.ts';
import { ConsoleLayout } from './console-layout.tsx';
import { firstPath } from './reload.ts';
import { RequireSignIn } from './require-sign-in.tsx';
import { SignInScreen } from './sign-in-screen.tsx';

const guarded = (Screen: ComponentType) => (
  <RequireSignIn>
    <Screen />
  </RequireSignIn>
);

/**
 * The console page. Its location lives in memory, so nothing but the console's own ways leads from screen to screen: no
 * mouse button for "back" takes a host out of a running game.
 */
export const ConsoleApp = () => {
  const [path] = useState(firstPath);

  useEffect(() => {
    readAhead();
    initialize();
  }, []);

  return (
    <MemoryRouter initialEntries={[path]}>
      <Routes>
        <Route path="/login" element={<SignInScreen />} />
        <Route path="/" element={<ConsoleLayout />}>
          {Object.entries(screens).map(([path, Screen]) => (
            <Route key={path} path={path} element={guarded(Screen)} />
          ))}
          <Route path="*" element={<Navigate to="/" replace />} />
        </Route>
      </Routes>
    </MemoryRouter>
  );
};
