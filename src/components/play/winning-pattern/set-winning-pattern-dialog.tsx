/*
 * Lets the host choose the winning pattern for the current cards. Each opening reads the game
 * settings and the custom patterns that suit them, and turns both into one list of options.
 * Built-in and custom patterns share a single string as their value, which is taken apart again
 * for the preview and for saving. Nothing is written until the form is submitted.
 */
import { useEffect, useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import { Button, Dialog, type Option, Select, toast } from '../../../ui/index.ts';
import type { OpenState } from '../dialogs/open-state.ts';
import { tickStep } from '../play-store.ts';
import {
  DOUBLE_PATTERN_OPTIONS,
  FULL_HOUSE_OPTION,
  LINE_PATTERN_OPTIONS,
  patternFitsCards,
} from '../winning-patterns.ts';
import { AnimatedPattern } from './animated-pattern.tsx';
import { useOwnPattern } from './own-pattern.ts';

/**
 * Marks a value as a custom pattern: id "a1" becomes "custom:a1", and customIdOf cuts it back to
 * "a1". A built-in value such as "cross" has no prefix and yields null.
 */
const CUSTOM = 'custom:';

interface PatternChoices {
  /** Of tonight's cards. */
  readonly gridSize: number;
  readonly hasFreeSpace: boolean;
  readonly options: readonly Option[];
  /** The saved pattern, when these cards can win by it. */
  readonly chosen: string;
}

/**
 * The settings must be read first, since the grid size and the free space filter the custom
 * patterns. A 3 × 3 grid gets no double patterns.
 */
const readChoices = async (): Promise<PatternChoices> => {
  const settings = await coreAPI.settings.getGame();
  const gridSize = settings.grid_size ?? 4;
  const hasFreeSpace = settings.has_free_space === 1;
  const ownPatterns = await coreAPI.patterns.list({ gridSize, hasFreeSpace });
  const options = [
    ...LINE_PATTERN_OPTIONS.map((option) => ({ ...option, group: 'Line Patterns' })),
    ...(gridSize > 3 ? DOUBLE_PATTERN_OPTIONS : []).map((option) => ({ ...option, group: 'Double Patterns' })),
    { ...FULL_HOUSE_OPTION, group: 'Full Card' },
    ...ownPatterns.map(({ id, name }) => ({ value: CUSTOM + id, label: name, group: 'Custom Patterns' })),
  ];
  const { winning_pattern_type, custom_pattern_id } = settings;
  const saved = winning_pattern_type === 'custom' ? CUSTOM + custom_pattern_id : winning_pattern_type;
  // The saved pattern is preselected only if it was set for the same kind of cards and is still in
  // the list. A deleted custom pattern, or "cross" on a 3 × 3 grid, falls back to "horizontal".
  const isOffered = patternFitsCards(settings) && options.some(({ value }) => value === saved);
  return { gridSize, hasFreeSpace, options, chosen: isOffered ? saved : 'horizontal' };
};

const customIdOf = (choice: string) => (choice.startsWith(CUSTOM) ? choice.slice(CUSTOM.length) : null);

/**
 * The grid size and free space are stored with the pattern because patternFitsCards later compares
 * them with the cards' own.
 */
const save = async (choice: string, { gridSize, hasFreeSpace }: PatternChoices) => {
  const customId = customIdOf(choice);
  await coreAPI.settings.updateGame({
    winning_pattern_type: customId ? 'custom' : choice,
    custom_pattern_id: customId,
    winning_pattern_grid_size: gridSize,
    winning_pattern_has_free_space: hasFreeSpace ? 1 : 0,
  });
};

/** What wins tonight: patterns that suit the loaded playlist's cards. */
export const SetWinningPatternDialog = ({ open, onOpenChange }: OpenState) => {
  const [choices, setChoices] = useState<PatternChoices | null>(null);
  const [choice, setChoice] = useState('horizontal');
  const customId = customIdOf(choice);
  // A null id while the dialog is closed drops the mask, so a custom pattern is read again at the
  // next opening.
  const mask = useOwnPattern(open ? customId : null)?.mask ?? null;
  const close = () => onOpenChange(false);

  useEffect(() => {
    if (!open) return;
    // Clearing the old choices disables the submit button until the read succeeds. After a failed
    // read they stay null, and submit does nothing.
    setChoices(null);
    readChoices().then(
      (read) => {
        setChoices(read);
        setChoice(read.chosen);
      },
      (error) =>
        toast({ title: 'The patterns could not be read', description: errorMessage(error), variant: 'destructive' }),
    );
  }, [open]);

  const submit = async () => {
    if (!choices) return;
    try {
      // The step is ticked and the dialog closed only after the save has succeeded; a failure
      // leaves it open with the choice intact.
      await save(choice, choices);
      tickStep('pattern');
      close();
      toast({ title: 'Winning pattern set' });
    } catch (error) {
      toast({ title: 'The pattern was not set', description: errorMessage(error), variant: 'destructive' });
    }
  };

  const size = choices?.gridSize ?? 4;
  return (
    <Dialog
      open={open}
      onClose={close}
      onSubmit={submit}
      title={`Set Winning Pattern (${size}×${size}${choices?.hasFreeSpace ? ' ★' : ''})`}
      footer={
        <>
          <Button onClick={close}>Cancel</Button>
          <Button type="submit" look="main" disabled={!choices}>
            Set Pattern
          </Button>
        </>
      }
    >
      {/* As high as the largest preview: the buttons stay where they are. */}
      <div className="flex h-36 items-start gap-6">
        <div className="flex min-w-0 flex-1 flex-col gap-2">
          <Select aria-label="Winning pattern" value={choice} options={choices?.options ?? []} onChange={setChoice} />
          <p className="text-muted text-small">Custom patterns are filtered to the active grid size.</p>
        </div>
        {choices && (!customId || mask) && (
          <AnimatedPattern patternType={customId ? 'custom' : choice} gridSize={size} mask={mask} cellPx={26} />
        )}
      </div>
    </Dialog>
  );
};
