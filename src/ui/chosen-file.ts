import type { PickedFiles } from '../../lib/common/system/picked-files.ts';

/** What the host picked, or nothing. */
export const chosenFile = async (choose: () => Promise<PickedFiles>): Promise<string | undefined> => {
  const { canceled, filePaths } = await choose();
  return canceled ? undefined : filePaths[0];
};
