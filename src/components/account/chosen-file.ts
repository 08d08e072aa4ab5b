/*
 * Opens a file chooser and boils its answer down to one path.
 */
import type { PickedFiles } from '../../../lib/common/account/picked-files.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { toast } from '../../ui/index.ts';

/** What the host picked, or null when nothing came of it. */
export const chosenFile = async (choose: () => Promise<PickedFiles>): Promise<string | null> => {
  try {
    const { canceled, filePaths } = await choose();
    // Just the first path counts; an answer without any gives null, like a cancelled one.
    return canceled ? null : (filePaths[0] ?? null);
  } catch (error) {
    toast({ title: 'The file chooser did not open', description: errorMessage(error), variant: 'destructive' });
    return null;
  }
};
