/** What players would miss when the games played on a playlist go with it: "also deletes the 3 games played on it, …". */
export const gamesLost = (games: number, players: number, playlist = 'it'): string => {
  const played = games === 1 ? 'game' : `${games} games`;
  const passPages =
    players > 0 ? `, and those games leave ${players} ${players === 1 ? 'player' : 'players'}' Player Pass pages` : '';
  return `also deletes the ${played} played on ${playlist}${passPages}. This cannot be undone.`;
};
