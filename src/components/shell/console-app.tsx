import { type ComponentType, useEffect } from 'react';
import { MemoryRouter, Route, Routes, useNavigate } from 'react-router';
import { screens } from '../../routes.tsx';
import { readAhead } from '../demo-night/demo-night.ts';
import { initialize } from './account-store.ts';
import { ConsoleLayout } from './console-layout.tsx';
import { RequireSignIn } from './require-sign-in.tsx';
import { SignInScreen } from './sign-in-screen.tsx';

const guarded = (Screen: ComponentType) => (
  <RequireSignIn>
    <Screen />
  </RequireSignIn>
);

const SignInRoute = () => {
  const navigate = useNavigate();
  return <SignInScreen onSignedIn={() => navigate('/')} />;
};

/**
 * The console page. Its location lives in memory, so nothing but the console's own ways leads from screen to screen: no
 * mouse button for "back" takes a host out of a running game.
 */
export const ConsoleApp = () => {
  useEffect(() => {
    readAhead();
    initialize();
  }, []);

  return (
    <MemoryRouter>
      <Routes>
        <Route path="/login" element={<SignInRoute />} />
        <Route path="/" element={<ConsoleLayout />}>
          {Object.entries(screens).map(([path, Screen]) => (
            <Route key={path} path={path} element={guarded(Screen)} />
          ))}
        </Route>
      </Routes>
    </MemoryRouter>
  );
};
