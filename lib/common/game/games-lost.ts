import { counted } from '../counted.ts';

/**
 * What goes when a playlist goes, with what players would miss of it: "also deletes its 100 cards and the 3 games played on it,
 * and those games leave …".
 */
export const gamesLost = (games: number, players: number, { playlist = 'it', cards = 0 } = {}): string => {
  const lost = [
    cards > 0 && (cards === 1 ? 'its card' : `its ${cards} cards`),
    games > 0 && `the ${games === 1 ? 'game' : `${games} games`} played on ${playlist}`,
  ];
  const passPages = players > 0 ? `, and those games leave ${counted(players, 'player')}' Player Pass pages` : '';
  return `also deletes ${lost.filter(Boolean).join(' and ')}${passPages}. This cannot be undone.`;
};
