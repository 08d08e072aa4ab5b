import type { MessageBox } from '../../main/shell/types.ts';
import type { HostDialogs } from '../../main/transfer/dialogs.ts';

/**
 * A host who picks `path` in every chooser, cancels it when there is none, and presses the first button of every box but
 * those whose title is in `presses`. Keeps the boxes that were shown.
 */
export const hostWho = (path: string | null, presses: Readonly<Record<string, number>> = {}) => {
  const boxes: MessageBox[] = [];
  const dialogs: HostDialogs = {
    chooseFile: async () => path,
    chooseSaveFile: async () => path,
    ask: async (box) => {
      boxes.push(box);
      return presses[box.title ?? ''] ?? 0;
    },
  };
  return { ...dialogs, boxes };
};
