/*
 * Starts and stops the game for the one button that does both. Starting checks the songs, opens
 * the Game Window where the room needs it, and only then starts the engine. Stopping goes through
 * a question first, so `startOrStop` never calls `stopGame` itself.
 */
import { errorMessage } from '../../../../lib/common/error-message.ts';
import { toast } from '../../../ui/index.ts';
import { playEngine } from '../play-engine.ts';
import { openDialog, playStore } from '../play-store.ts';
import { whileBusy } from './busy.ts';
import { openGameWindow } from './game-window.ts';

const startGame = async () => {
  // Played songs count too: with 0 queued and 1 played the game may start, for its cards to be
  // checked.
  if (playEngine.queue.length + playEngine.played.length === 0) return toast({ title: 'Load a playlist first' });
  const { venues, selectedVenueId, selectedPlaylistId, gameWindowOpen, roomHasScreen } = playStore.getState();
  if (venues.length > 0 && !selectedVenueId) {
    toast({ title: 'No venue selected', description: 'This game will be recorded without one.' });
  }
  try {
    // Or the room hears a song and sees the desktop.
    if (roomHasScreen && !gameWindowOpen) await openGameWindow();
    await playEngine.start(selectedPlaylistId || null);
  } catch (error) {
    toast({ title: 'Could not start', description: errorMessage(error), variant: 'destructive' });
  }
};

export const startOrStop = () => (playEngine.isGameStarted ? openDialog('stop-question') : startGame());

export const stopGame = () =>
  whileBusy('Stopping the game…', async () => {
    // Caught here so that the state below is reset even if the engine fails to stop.
    await playEngine
      .stop()
      .catch((error) =>
        toast({ title: 'The game did not end cleanly', description: errorMessage(error), variant: 'destructive' }),
      );
    playStore.setState({ selectedPlaylistId: '', projectorQr: null, manualTicks: {} });
  });
