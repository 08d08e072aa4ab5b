import type { PlaylistWithCards } from '../../../lib/common/cards/deck.ts';
import type { ThemeList } from '../../../lib/common/themes/list.ts';
import { Button, Dialog, RadioGroup } from '../../ui/index.ts';
import { ThemeSwatch } from '../themes/theme-swatch.tsx';

export interface PrintChoice {
  playlist: PlaylistWithCards;
  library: Pick<ThemeList, 'themes' | 'defaultThemeId'>;
  themeId: string;
}

/** Asks which look a deck is printed in. */
export const CreatePdfDialog = ({
  open,
  choice,
  onChange,
  onClose,
  onCreate,
}: {
  open: boolean;
  choice: PrintChoice;
  onChange: (choice: PrintChoice) => void;
  onClose: () => void;
  onCreate: () => void;
}) => {
  const { playlist, themeId } = choice;
  const { themes, defaultThemeId } = choice.library;
  const choices = themes.map(({ id, name, swatch }) => ({
    value: id,
    label: id === defaultThemeId ? `${name} (default)` : name,
    picture: <ThemeSwatch colours={swatch} />,
  }));
  return (
    <Dialog
      open={open}
      onClose={onClose}
      onSubmit={onCreate}
      size="small"
      title={`Create PDF — ${playlist.name}`}
      footer={
        <>
          <Button onClick={onClose}>Cancel</Button>
          <Button look="main" type="submit">
            Create PDF
          </Button>
        </>
      }
    >
      <RadioGroup
        label="Card Theme"
        value={themeId}
        choices={choices}
        onChange={(chosen) => onChange({ ...choice, themeId: chosen })}
      />
      <p className="mt-4 text-muted">Themes are made on the Card Themes page.</p>
    </Dialog>
  );
};
