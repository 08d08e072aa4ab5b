import { Hourglass } from 'lucide-react';
import { EmptyState, Screen } from '../../ui/index.ts';

/** Stands where a screen will be that this version doesn't have yet. */
export const ComingScreen = ({ title }: { title: string }) => (
  <Screen title={title}>
    <EmptyState icon={Hourglass} title="This screen is not in this version yet." />
  </Screen>
);
