import { useReading } from '../../ui/index.ts';

const readPromotions = async () => {
  const [competitions, badges, art] = await Promise.all([
    coreAPI.competitions.list(),
    coreAPI.badges.list(),
    coreAPI.badges.art(),
  ]);
  return { competitions: competitions ?? [], badges: badges ?? [], art: art ?? { icons: [], colours: [] } };
};

/** Competitions and badges, read as one: a badge can count within a competition, and names it. */
export const usePromotions = () => useReading(readPromotions);

export type Promotions = ReturnType<typeof usePromotions>;
