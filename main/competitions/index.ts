/** Competitions and badges: what the host makes of the games that were played. */
import { BADGE_COLOURS, BADGE_ICONS } from '../../lib/common/competitions/badge-art.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { on } from '../events.ts';
import { chooseSaveFile, handle } from '../shell/index.ts';
import { beforeFirstDrain } from '../sync/index.ts';
import { awardAfter, awardThresholdBadges } from './awards.ts';
import { addBadge, deleteBadge, listBadges, updateBadge } from './badges.ts';
import {
  addBonusNight,
  addCompetition,
  deleteBonusNight,
  deleteCompetition,
  setCompetitionRule,
  updateCompetition,
} from './competitions.ts';
import { forgetRanks, playerBadges } from './held-badges.ts';
import { orgStandings } from './org-standings.ts';
import { registerCompetitionRecords } from './outgoing.ts';
import { resyncBadgeDefinitions } from './resync-badges.ts';
import { competitionStandings, exportStandings } from './standings.ts';
import { competitionRecord, listCompetitions } from './stored-competitions.ts';

export { playerBadges } from './held-badges.ts';

/** With Player Passes off there is nothing to read. */
const whileOn = <Answer>(read: () => Answer, otherwise: Answer): Answer =>
  playerIdentityEnabled() ? read() : otherwise;

/**
 * Connects the page's channels to the functions behind them and subscribes to what happens in
 * games. Most reads go through whileOn and answer with an empty value of the same shape while
 * Player Passes are off. Changes are passed straight on, since they have to answer with a refusal
 * rather than with emptiness.
 */
export const registerCompetitions = () => {
  // The function itself is handed over, not its result, so no query runs while Passes are off.
  handle('get-competitions', () => whileOn(listCompetitions, []));
  handle('get-competition', (_caller, id) => whileOn(() => competitionRecord(id), null));
  handle('add-competition', (_caller, competition) => addCompetition(competition));
  handle('update-competition', (_caller, competition) => updateCompetition(competition));
  handle('delete-competition', (_caller, id) => deleteCompetition(id));
  handle('set-competition-rule', (_caller, price) => setCompetitionRule(price));
  handle('add-competition-multiplier', (_caller, night) => addBonusNight(night));
  handle('delete-competition-multiplier', (_caller, id) => deleteBonusNight(id));
  handle('get-competition-standings', (_caller, id) => whileOn(() => competitionStandings(id), { standings: [] }));
  // Not wrapped, because orgStandings checks the setting itself and answers that it is disabled.
  handle('get-org-competition-standings', (_caller, id) => orgStandings(id));
  // The one handler that uses its caller: the save dialog belongs to the window that asked. The
  // export gets it as a function, which lets a test answer in its place.
  handle('export-competition-standings', ({ window }, id, table) =>
    exportStandings(id, table, (chooser) => chooseSaveFile(window, chooser)),
  );

  handle('get-badge-art', () => ({ icons: BADGE_ICONS, colours: BADGE_COLOURS }));
  handle('get-badges', () => whileOn(listBadges, []));
  handle('add-badge', (_caller, badge) => addBadge(badge));
  handle('update-badge', (_caller, badge) => updateBadge(badge));
  handle('delete-badge', (_caller, id) => deleteBadge(id));
  // Run at the host's request rather than after a game, so the awards are marked as silent.
  handle('award-badges', () => awardThresholdBadges({ silent: true }));
  handle('get-player-badges', (_caller, id) => whileOn(() => playerBadges(id), { earned: [], standings: [] }));

  registerCompetitionRecords();
  beforeFirstDrain(resyncBadgeDefinitions);
  on('participation-changed', awardAfter);
  // Ranks are kept for the whole day. Without this, Passes would show the places from before the
  // game until the date changes.
  on('participation-changed', forgetRanks);
  // An import brings a whole other history.
  on('round-changed', (over) => over && forgetRanks());
};
