import { registerPickers } from './dialogs.ts';
import { registerSettings } from './settings.ts';

export { backfillMilestones, demoLoaded, noteMilestone } from './milestones.ts';
export { displaySettings, generalSettings, settingsEvents } from './settings.ts';

export const registerAccount = () => {
  registerPickers();
  registerSettings();
};
