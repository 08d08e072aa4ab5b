/*
 * Joins the parts of the account into one module: other code imports its functions from here, and
 * registerAccount sets up the handlers by which they are called from outside. It also lends the
 * milestone reports their server address and sign-in.
 */
import { config } from '../configuration/index.ts';
import { handle } from '../shell/index.ts';
import { registerCheckUser } from './check-user.ts';
import { reportMilestonesAs } from './milestones-report.ts';
import { registerOrganisation } from './organisation.ts';
import { registerProfile } from './profile.ts';
import { registerProfileSync } from './profile-sync.ts';
import { ensureFreshToken, signOut } from './session.ts';
import { registerSettings } from './settings.ts';
import { registerSignIn } from './sign-in.ts';

export { jsonRequest, recordIn, sendToServer } from './ask-server.ts';
export { getDeviceId } from './device-id.ts';
export { fetchWithAuth } from './fetch-with-auth.ts';
export { consentBusinessName, currentOrgId, playerIdentityEnabled } from './host.ts';
export { migrateLegacyAuthToken } from './legacy-session.ts';
export { noteMilestone } from './milestones.ts';
export { readProfile } from './profile-sync.ts';
export { checkTokenAfterWake, ensureFreshToken, scheduleTokenRefresh, sessionSettled } from './session.ts';
export { dismissDemoNight, displaySettings, generalSettings } from './settings.ts';
export { getAuthToken } from './tokens.ts';

export const registerAccount = () => {
  registerSettings();
  registerSignIn();
  registerProfile();
  registerProfileSync();
  registerOrganisation();
  registerCheckUser();
  handle('get-token', ensureFreshToken);
  handle('clear-token', signOut);
  // Until this has run, a report returns before it sends anything, and the milestones noted so far
  // stay in their table, unsent, for a later report. The token function is handed over and not its
  // result, so each report asks for a token that is fresh at that time.
  reportMilestonesAs({ serverUrl: config.SERVER_URL, freshToken: ensureFreshToken });
};
