/*
 * Writes the players who may be mailed to a CSV file the host picks. The switch and the list are
 * checked first, then the host is asked for a path, and after that the text is built, written and
 * logged. Each way out is an answer for the page: refused, empty, canceled, failed, or saved with
 * the path and count.
 */
import { writeFile } from 'node:fs/promises';
import { csvText, nameCell } from '../../lib/common/csv.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { MailingListExported } from '../../lib/common/players/pass.ts';
import { replaceFile } from '../../lib/files/replace-file.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { rows } from '../database/index.ts';
import { consentOrg } from '../participation/index.ts';
import type { SaveChooser } from '../shell/index.ts';
import { SWITCHED_OFF } from './passes.ts';

/**
 * These names are at once the columns of the query and the headers of the file, so a rename has to
 * be made in all three places.
 */
interface Listed {
  display_name: string;
  email: string;
  code: string;
  consented_at: string;
}

/** The players who agreed to hear from this business and whose address is known here. */
const mailingList = (org: string) =>
  rows<Listed>(
    `SELECT pass.display_name, pass.email, pass.code, consent.granted_at AS consented_at
     FROM player_consents AS consent JOIN player_passes AS pass ON pass.id = consent.pass_id
     WHERE consent.org_id = ? AND consent.channel = 'email'
       AND consent.granted_at IS NOT NULL AND consent.revoked_at IS NULL
       AND pass.deleted_at IS NULL AND pass.email IS NOT NULL AND pass.email_redacted = 0
     ORDER BY pass.display_name COLLATE NOCASE`,
    org,
  );

export const exportMailingList = async (
  chooseFile: (chooser: SaveChooser) => Promise<string | null>,
): Promise<MailingListExported> => {
  if (!playerIdentityEnabled()) return SWITCHED_OFF;
  try {
    const org = consentOrg();
    const players = mailingList(org);
    // Comes before the chooser, so that nobody is asked to name a file for an empty list.
    if (players.length === 0) return { success: false, error: 'Nobody has consented to hear from you yet' };
    // The date in the suggested name is the UTC one, which can differ from the host's own calendar
    // day.
    const path = await chooseFile({
      title: 'Export Mailing List',
      defaultPath: `mailing_list_${new Date().toISOString().slice(0, 10)}.csv`,
      filters: [{ name: 'CSV Files', extensions: ['csv'] }],
    });
    // A chooser closed without a path is no failure, so the answer has no error text to show.
    if (!path) return { success: false, canceled: true };

    const text = csvText(
      ['display_name', 'email', 'code', 'consented_at'],
      players.map((player) => ({
        ...player,
        display_name: nameCell(player.display_name),
        // The shape of an address leaves room for a formula.
        email: nameCell(player.email),
      })),
    );
    // The text goes to the path that `replaceFile` hands in, not straight to the one the host
    // chose.
    await replaceFile(path, (unfinished) => writeFile(unfinished, text));
    // A consent that is withdrawn later cannot be taken out of a saved file: this tells which files it is in.
    console.log(`[consent-export] ${new Date().toISOString()} org=${org} rows=${players.length} path=${path}`);
    return { success: true, path, count: players.length };
  } catch (error) {
    console.error('Export mailing list error:', errorMessage(error));
    return { success: false, error: errorMessage(error) };
  }
};
