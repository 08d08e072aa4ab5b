/*
 * Asks for a card size and has the core generate a playlist's deck in it. The parent owns the
 * draft and the busy state: a size choice goes up through onChange, and submitting runs the work
 * inside runBusy. After a successful answer the loaded game's grid is brought into line, and only
 * then are onGenerated and the toast reached.
 */
import type { PlaylistWithCards } from '../../../lib/common/cards/deck.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { Button, Dialog, RadioGroup, toast } from '../../ui/index.ts';
import { GRID_CHOICES, type GridOption, gridOf } from './grid-options.ts';

/** Pages that play follow the game's grid. A deck made for another night must not change that of the game now loaded. */
const setGameGrid = async (playlistId: string, { gridSize, hasFreeSpace }: ReturnType<typeof gridOf>) => {
  const { current_playlist_id: loaded } = await coreAPI.settings.getGame();
  // With no game loaded the update still goes ahead; only a different loaded playlist stops it.
  if (loaded && loaded !== playlistId) return;
  // The flag is stored as a number: option '5f' gives grid_size 5 and has_free_space 1, option '5'
  // gives 5 and 0.
  await coreAPI.settings.updateGame({ grid_size: gridSize, has_free_space: Number(hasFreeSpace) });
};

export interface NewDeck {
  playlist: PlaylistWithCards;
  option: GridOption;
}

export const GenerateDialog = ({
  open,
  deck,
  busy,
  runBusy,
  onChange,
  onClose,
  onGenerated,
}: {
  open: boolean;
  deck: NewDeck;
  busy: boolean;
  /** Keeps the screen's other work waiting meanwhile. */
  runBusy: (work: () => Promise<void>) => Promise<void>;
  onChange: (deck: NewDeck) => void;
  onClose: () => void;
  onGenerated: () => void;
}) => {
  const { playlist, option } = deck;
  const fail = (description: string) => toast({ title: 'Generation failed', description, variant: 'destructive' });
  const generate = () =>
    runBusy(async () => {
      try {
        const grid = gridOf(option);
        const answer = await coreAPI.cards.generate({ playlistId: playlist.id, ...grid });
        // A refusal with a message leaves the dialog open for another try; one without a message
        // closes it with no toast.
        if (!answer.success) return answer.message ? void fail(answer.message) : onClose();
        await setGameGrid(playlist.id, grid);
      } catch (error) {
        return void fail(errorMessage(error));
      }
      onGenerated();
      toast({ title: 'Cards generated' });
    });

  return (
    <Dialog
      open={open}
      onClose={onClose}
      onSubmit={generate}
      locked={busy}
      size="small"
      title={`Generate Cards — ${playlist.name}`}
      footer={
        <>
          <Button onClick={onClose} disabled={busy}>
            Cancel
          </Button>
          <Button look="main" type="submit" busy={busy}>
            {busy ? 'Generating…' : 'Generate'}
          </Button>
        </>
      }
    >
      <RadioGroup
        label="Card size"
        value={option}
        choices={GRID_CHOICES}
        onChange={(chosen) => onChange({ ...deck, option: chosen })}
      />
      <p className="mt-4 text-muted">Regenerating replaces this playlist's existing cards.</p>
    </Dialog>
  );
};
