/*
 * Lays the sign-in screen over the console as a dialog that is open while the host is signed out
 * and a game has started. Nothing closes it by hand: it follows the two stores, so it goes as soon
 * as a token is back or the game is no longer started.
 */
import { Dialog } from 'radix-ui';
import { useStore } from 'zustand';
import { rememberOpener, returnToOpener } from '../../ui/focus.ts';
import { usePlayback } from '../play/use-playback.ts';
import { accountStore } from './account-store.ts';
import { SignInScreen } from './sign-in-screen.tsx';

/** Covers the whole console when the session ends in the middle of a game. Whoever signs in finds everything as it was. */
export const SignInOverGame = () => {
  // Until the store is initialized, a missing token does not yet mean signed out.
  const isSignedOut = useStore(accountStore, ({ initialized, hasToken }) => initialized && !hasToken);
  const isGameStarted = usePlayback((game) => game.isGameStarted);
  return (
    <Dialog.Root open={isSignedOut && isGameStarted}>
      <Dialog.Portal>
        <Dialog.Content
          aria-describedby={undefined}
          onEscapeKeyDown={(event) => event.preventDefault()}
          onOpenAutoFocus={(event) => rememberOpener(event.target as Element)}
          onCloseAutoFocus={(event) => {
            // Stops Radix from placing the focus itself on closing, which would compete with
            // returnToOpener.
            event.preventDefault();
            returnToOpener(event.target as Element);
          }}
          className="fixed inset-0 z-50 bg-ground outline-none"
        >
          <Dialog.Title className="sr-only">Sign in</Dialog.Title>
          <SignInScreen greeting="Your game plays on. Sign in to get back to it." />
        </Dialog.Content>
      </Dialog.Portal>
    </Dialog.Root>
  );
};
