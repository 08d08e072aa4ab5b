/**
 * Lays out the plain-text report of an import from facts that the caller has gathered. An empty
 * list of missing files gives one sentence in place of a counted list, and a null library is shown
 * as 'Not set'.
 */
interface ImportReport {
  importDate: string;
  appVersion: string;
  backupPath: string;
  missing: readonly unknown[];
  library: string | null;
}

/** The text file an import leaves in the host's data folder. */
export const missingFilesReport = ({ importDate, appVersion, backupPath, missing, library }: ImportReport): string =>
  [
    'Tavelo Bingo System Import - Missing Files',
    '',
    `Import Date: ${importDate}`,
    `App Version: ${appVersion}`,
    `Backup DB: ${backupPath}`,
    '',
    ...(missing.length
      ? [`Missing Files (${missing.length}):`, ...missing.map((file) => `- ${file}`)]
      : ['No missing files detected.']),
    '',
    '',
    'Checked Locations:',
    `- Main Video Library: ${library ?? 'Not set'}`,
    '',
    'Copy missing files to one of the above and restart the app.',
  ].join('\n');
