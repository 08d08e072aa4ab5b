/*
 * A small button that opens the pattern dialog through the play store and draws the pattern in
 * force as a still icon, falling back to a horizontal line on a grid of 4.
 */
import { useStore } from 'zustand';
import { Button } from '../../../ui/index.ts';
import { openDialog, playStore } from '../play-store.ts';
import { DOUBLE_PATTERN_OPTIONS, FULL_HOUSE_OPTION, LINE_PATTERN_OPTIONS } from '../winning-patterns.ts';
import { AnimatedPattern } from './animated-pattern.tsx';
import { usePatternInForce } from './own-pattern.ts';

const OPTIONS = [...LINE_PATTERN_OPTIONS, ...DOUBLE_PATTERN_OPTIONS, FULL_HOUSE_OPTION];

/**
 * The squares shrink to fit this width with gaps of 1 px: for size 5, floor(25 / 5) - 1 gives 4
 * px, and 5 × 4 + 4 gaps makes 24.
 */
const SIGN_PX = 24;

/** Leads to the choice of patterns, and has the one in force for its icon: the last round's would win the next one unseen. */
export const PatternButton = () => {
  const settings = useStore(playStore, (state) => state.settings);
  const type = settings?.winning_pattern_type || 'horizontal';
  const own = usePatternInForce();
  const size = own?.mask.length ?? settings?.grid_size ?? 4;
  const name = own?.name ?? OPTIONS.find(({ value }) => value === type)?.label;
  return (
    <Button size="compact" title={name && `Tonight's pattern: ${name}`} onClick={() => openDialog('pattern')}>
      <span aria-hidden className="-ml-1">
        <AnimatedPattern
          still
          patternType={type}
          gridSize={size}
          mask={own?.mask ?? null}
          cellPx={Math.floor((SIGN_PX + 1) / size) - 1}
        />
      </span>
      Set Pattern
    </Button>
  );
};
