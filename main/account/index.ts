import { registerPickers } from './dialogs.ts';
import { registerSettings } from './settings.ts';

export { migrateLegacyAuthToken } from './legacy-session.ts';
export { backfillMilestones, demoLoaded, noteMilestone } from './milestones.ts';
export { checkTokenAfterWake, ensureFreshToken, scheduleTokenRefresh } from './session.ts';
export { displaySettings, generalSettings, settingsEvents } from './settings.ts';

export const registerAccount = () => {
  registerPickers();
  registerSettings();
};
