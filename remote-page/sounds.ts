/*
 * Draws a button for each sound the laptop offers, rebuilding them only when the list differs from
 * the one last drawn.
 */
import type { RemoteSound } from '../lib/common/remote/snapshot.ts';
import { make } from '../public/shared/make.ts';
import { byId } from './by-id.ts';
import { sendCommand } from './presses.ts';

const list = byId('sound-buttons');
let drawn = '';

const soundButton = ({ id, title }: RemoteSound) => {
  const button = make('button', { type: 'button' }, title);
  // With the id in the key, two different sounds can be started in quick succession, while a
  // double tap on one counts once.
  button.addEventListener('click', () => sendCommand({ action: 'play-sound', soundId: id }, `play-sound:${id}`));
  return button;
};

export const drawSounds = (sounds: readonly RemoteSound[]) => {
  byId('sounds-panel').hidden = sounds.length === 0;
  // New buttons would swallow the tap that is just being made.
  const text = JSON.stringify(sounds);
  if (text === drawn) return;
  drawn = text;
  list.replaceChildren(...sounds.map(soundButton));
};

export const followSounds = () =>
  byId('stop-sound-btn').addEventListener('click', () => sendCommand({ action: 'stop-sound' }));
