import type { Canceled } from '../../lib/common/answers.ts';
import { compareVersions } from '../../lib/common/versions.ts';
import { applicationVersion, type FileFilter } from '../shell/index.ts';
import type { HostDialogs } from './dialogs.ts';

export const ARCHIVE_FILTERS: readonly FileFilter[] = [{ name: 'ZIP Files', extensions: ['zip'] }];
export const EXPORT_FILTERS: readonly FileFilter[] = [...ARCHIVE_FILTERS, { name: 'JSON Files', extensions: ['json'] }];

/** The date that stands in the name of a file proposed to the host. */
export const today = () => new Date().toISOString().slice(0, 10);

/** Asks before a newer version's file goes into this older application. */
export const acceptVersion = async (
  ask: HostDialogs['ask'],
  version: string,
  detail?: string,
): Promise<Canceled | undefined> => {
  if (compareVersions(version, applicationVersion) !== 1) return undefined;
  const answer = await ask({
    type: 'warning',
    title: 'Version Mismatch',
    message: `Exported from newer version (${version}) into older (${applicationVersion}). This may cause issues.`,
    detail,
    buttons: ['Continue Anyway', 'Cancel'],
    cancelId: 1,
  });
  return answer === 0 ? undefined : { success: false, canceled: true, reason: 'version-mismatch' };
};
