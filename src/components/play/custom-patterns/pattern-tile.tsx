/*
 * Draws one stored pattern as a list item with its preview, name, grid type and two buttons, which
 * do nothing but call back to the owner. A pattern without a readable mask gets an empty box
 * instead of a preview and keeps both buttons, so it can still be deleted.
 */
import { gridLabel } from '../../../../lib/common/cards/grid.ts';
import type { CustomPatternEntry } from '../../../../lib/common/game/custom-patterns.ts';
import type { PatternMask } from '../../../../lib/common/game/patterns.ts';
import { Button } from '../../../ui/index.ts';
import { AnimatedPattern } from '../winning-pattern/animated-pattern.tsx';

/**
 * Used for the preview and for the empty box, so the text beside them starts at the same place in
 * each tile.
 */
const PREVIEW_PX = 110;

export interface DrawnPattern extends CustomPatternEntry {
  /** Null when it cannot be read. */
  mask: PatternMask | null;
}

/**
 * The buttons carry the pattern's name in their labels, as otherwise each tile would offer the
 * same "Edit" and "Delete" to a screen reader.
 */
export const PatternTile = ({
  pattern: { name, grid_size, has_free_space, mask },
  onEdit,
  onDelete,
}: {
  pattern: DrawnPattern;
  onEdit: () => void;
  onDelete: () => void;
}) => (
  <li className="flex min-w-0 gap-5 rounded-card border border-line bg-surface p-4">
    {mask ? (
      <AnimatedPattern patternType="custom" mask={mask} boxPx={PREVIEW_PX} />
    ) : (
      <div className="shrink-0 rounded-small border border-line" style={{ width: PREVIEW_PX, height: PREVIEW_PX }} />
    )}
    <div className="flex min-w-0 flex-1 flex-col">
      <h2 className="wrap-anywhere line-clamp-2 font-semibold text-lead" title={name}>
        {name}
      </h2>
      <p className="text-muted">{gridLabel(grid_size, has_free_space)}</p>
      <div className="mt-auto flex justify-between gap-4 pt-3">
        <Button size="compact" aria-label={`Edit ${name}`} onClick={onEdit}>
          Edit
        </Button>
        <Button size="compact" look="quiet" aria-label={`Delete ${name}`} onClick={onDelete}>
          Delete
        </Button>
      </div>
    </div>
  </li>
);
