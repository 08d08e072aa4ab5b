import type { Venue } from '../../../lib/common/venues/venue.ts';
import { BadgesPanel } from './badges-panel.tsx';
import { CompetitionsPanel } from './competitions-panel.tsx';
import { usePromotions } from './use-promotions.ts';

/** What a host with Player Passes has besides the venues themselves. */
export const PromotionsPanels = ({ venues }: { venues: readonly Venue[] }) => {
  const promotions = usePromotions();
  return (
    <>
      <CompetitionsPanel venues={venues} promotions={promotions} />
      <BadgesPanel venues={venues} promotions={promotions} />
    </>
  );
};
