import { patternForNextRound } from '../winning-pattern/next-round-pattern.ts';

/**
 * Puts away what a game has in the core, in the order that keeps its records whole: the phones' players are counted when the
 * loaded playlist changes. Every step is tried, whatever became of the one before; the first failure is thrown at the end.
 * When another game follows, its players go on claiming their cards and the room keeps its window.
 */
export const putGameAway = async ({ anotherFollows = false } = {}) => {
  const failures: unknown[] = [];
  const attempt = async <Answer>(step: () => Promise<Answer>): Promise<Answer | undefined> => {
    try {
      return await step();
    } catch (error) {
      failures.push(error);
    }
  };
  if (await attempt(coreAPI.digital.isActive)) await attempt(coreAPI.digital.sendGameOver);
  await attempt(coreAPI.game.clearTables);
  const settings = await attempt(coreAPI.settings.getGame);
  await attempt(() => coreAPI.settings.updateGame({ current_playlist_id: null, ...patternForNextRound(settings) }));
  await attempt(async () => {
    const { error } = await coreAPI.digital.reset(settings?.current_playlist_id ?? null, {
      keepClaimTunnel: anotherFollows,
    });
    if (error) throw new Error(error);
  });
  if (!anotherFollows) await attempt(coreAPI.game.stopWindow);
  if (failures.length) throw failures[0];
};
