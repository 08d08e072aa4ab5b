import { Dialog } from '../../../ui/index.ts';

export interface ThemeLibraryDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  readonly onInstalled: (themeId: string) => void;
}

export const ThemeLibraryDialog = ({ open, onOpenChange }: ThemeLibraryDialogProps) => (
  <Dialog
    open={open}
    onClose={() => onOpenChange(false)}
    title="Card Themes Library"
    description="This is not in this version yet."
  />
);
