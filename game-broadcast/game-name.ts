/*
 * Keeps the bar with the game's name: the text comes with one message, while its visibility, edge
 * and look follow the copied settings.
 */
import { copies } from './host-settings.ts';
import { layer } from './layer.ts';
import { applyLook, placeOnEdge } from './text-look.ts';

const bar = layer('game-name-overlay');

export const updateGameNameOverlay = () => {
  const { gameSettings, displaySettings } = copies;
  bar.hidden = !gameSettings.display_game_name;
  if (bar.hidden) return;
  placeOnEdge(bar, gameSettings.display_game_name_location ?? 'top');
  applyLook(bar, {
    color: displaySettings.broadcast_game_font_color || 'ffffff',
    background: displaySettings.broadcast_game_background_color || '000000',
    opacity: displaySettings.broadcast_game_background_opacity || 80,
    size: displaySettings.broadcast_game_font_size || 30,
  });
};

export const updateGameName = (name: string) => {
  bar.textContent = name || 'No Game Name';
  // While the copy of the settings is still empty this shows nothing; the text waits for
  // `updateGameNameOverlay` to bring up the bar.
  if (copies.gameSettings.display_game_name) bar.hidden = false;
};
