/*
 * Lists the host's own winning patterns and lets the host draw, change and delete them. One draft
 * state drives the editor: setting it opens the dialog, null closes it, and a save that fails
 * leaves its message in it. New drafts start from a fresh mask of the chosen size, while existing
 * patterns are read again by id before editing. After a save or a deletion the list is reloaded
 * first, and only then does the toast appear.
 */
import { Grid3x3, Plus } from 'lucide-react';
import { useState } from 'react';
import { byName } from '../../../../lib/common/by-name.ts';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import { type CustomPatternEntry, storedMask } from '../../../../lib/common/game/custom-patterns.ts';
import {
  Button,
  EmptyState,
  FailedState,
  Screen,
  Skeleton,
  toast,
  useOneAtATime,
  useReading,
} from '../../../ui/index.ts';
import { newPatternMask } from '../winning-patterns.ts';
import { type PatternDraft, PatternEditor } from './pattern-editor.tsx';
import { type DrawnPattern, PatternTile } from './pattern-tile.tsx';

/**
 * Size alone does not tell the types apart: the two 5×5 entries differ only in the free square.
 */
const NEW_GRIDS = [
  { label: 'New 3×3', size: 3, freeSquare: false },
  { label: 'New 4×4', size: 4, freeSquare: false },
  { label: 'New 5×5', size: 5, freeSquare: false },
  { label: 'New 5×5 ★', size: 5, freeSquare: true },
] as const;

/**
 * The list is followed by one get per entry to obtain its grid. A get that rejects fails the whole
 * reading, whereas a grid that cannot be read only gives that entry a null mask and keeps it in
 * the list.
 */
const readPatterns = async (): Promise<DrawnPattern[]> => {
  const entries = (await coreAPI.patterns.list()).toSorted(byName);
  return Promise.all(
    entries.map(async (entry) => ({ ...entry, mask: storedMask(await coreAPI.patterns.get(entry.id)) })),
  );
};

/** What keeps a drawn pattern from being saved, or nothing. */
const draftFault = ({ id, name, mask }: PatternDraft, patterns: readonly DrawnPattern[]): string | undefined => {
  // The checks run in this order and the first fault wins, so a draft with neither name nor
  // squares is told about the name.
  if (!name.trim()) return 'Give the pattern a name.';
  // The id keeps a pattern from colliding with its own stored name. A new draft has no id, so
  // every equal name counts. The comparison is exact apart from the spaces trimmed off the draft.
  if (patterns.some((other) => other.name === name.trim() && other.id !== id)) return 'Another pattern has this name.';
  if (!mask.flat().includes(true)) return 'Mark at least one cell.';
};

export const CustomPatternsScreen = () => {
  const { value: patterns, failure, reload } = useReading(readPatterns);
  const [draft, setDraft] = useState<PatternDraft | null>(null);

  const edit = async ({ id }: CustomPatternEntry) => {
    const pattern = await coreAPI.patterns.get(id);
    const mask = storedMask(pattern);
    // Without a readable mask no draft is set, so the editor stays closed. The free square is
    // stored as the number 1 and becomes a boolean here; save turns it back.
    if (pattern && mask) setDraft({ id, name: pattern.name, mask, freeSquare: pattern.has_free_space === 1 });
    else toast({ title: 'Could not open this pattern — its data looks corrupt.', variant: 'destructive' });
  };

  const save = useOneAtATime(async () => {
    if (!draft) return;
    const fault = draftFault(draft, patterns ?? []);
    // The fault goes into the draft, which keeps the dialog open with the name and squares as they
    // were.
    if (fault) return setDraft({ ...draft, error: fault });
    const { id, name, mask, freeSquare } = draft;
    // A call that rejects is turned into the same shape as a refusal, so both end in the editor's
    // message and neither loses the drawing.
    const answer = await coreAPI.patterns
      .save({ id, name: name.trim(), grid: mask, grid_size: mask.length, has_free_space: Number(freeSquare) })
      .catch((error) => ({ success: false as const, error: errorMessage(error) }));
    if (!answer.success) return setDraft({ ...draft, error: answer.error || 'Could not save pattern.' });
    setDraft(null);
    await reload();
    toast({ title: 'Pattern saved' });
  });

  const remove = useOneAtATime(async ({ id }: CustomPatternEntry) => {
    try {
      await coreAPI.patterns.delete(id);
    } catch (error) {
      // Returns early, so a failed deletion is not followed by a reload and the message of
      // success.
      return void toast({ title: 'Pattern not deleted', description: errorMessage(error), variant: 'destructive' });
    }
    await reload();
    toast({ title: 'Pattern deleted' });
  });

  // The order matters: a failure is shown before anything else, then missing patterns count as
  // still being read, and only a list that has arrived can be called empty.
  const list = () => {
    if (failure) return <FailedState title="The patterns could not be read" message={failure} onRetry={reload} />;
    if (!patterns) return <Skeleton className="h-36" />;
    if (!patterns.length) return <EmptyState icon={Grid3x3} title="No custom patterns yet." />;
    return (
      <ul className="grid grid-cols-[repeat(auto-fill,minmax(20rem,1fr))] gap-4">
        {patterns.map((pattern) => (
          <PatternTile
            key={pattern.id}
            pattern={pattern}
            onEdit={() => edit(pattern)}
            onDelete={() => remove(pattern)}
          />
        ))}
      </ul>
    );
  };

  return (
    <Screen
      fill
      title="Custom Patterns"
      description="Design the winning shapes for your games"
      actions={NEW_GRIDS.map(({ label, size, freeSquare }) => (
        <Button
          key={label}
          icon={Plus}
          onClick={() => setDraft({ name: '', mask: newPatternMask(size, freeSquare), freeSquare })}
        >
          {label}
        </Button>
      ))}
    >
      <div className="flex min-h-0 flex-1 flex-col gap-6 overflow-y-auto">
        <p className="max-w-3xl text-pretty text-muted">
          Each pattern is built for one grid type and is offered only on that type — 5×5 and 5×5★ are separate, since
          the free centre changes which cells a player still has to fill. Pick one as the winning pattern in game setup
          or mid-game; it applies to both manual winner checks and digital players.
        </p>
        {list()}
      </div>
      <PatternEditor draft={draft} onChange={setDraft} onSave={save} />
    </Screen>
  );
};
