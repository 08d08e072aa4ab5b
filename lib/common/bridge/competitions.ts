import type {
  Added,
  Changed,
  CompetitionEntry,
  CompetitionRecord,
  CompetitionStandings,
  OrgStandings,
  StandingsExported,
  TableRow,
} from '../competitions/answers.ts';
import type { BonusNightInput, CompetitionInput, RuleInput } from '../competitions/competition.ts';
import { as, request } from './define.ts';

/** Competitions between players, their scoring and standings. */
export const competitions = {
  list: request('get-competitions', as<() => CompetitionEntry[]>()),
  get: request('get-competition', as<(id: string) => CompetitionRecord | null>()),
  add: request('add-competition', as<(competition: CompetitionInput) => Added>()),
  update: request('update-competition', as<(competition: CompetitionInput & { id: string }) => Changed>()),
  delete: request('delete-competition', as<(id: string) => Changed>()),
  setRule: request('set-competition-rule', as<(price: RuleInput) => Changed>(), 'first'),
  addMultiplier: request('add-competition-multiplier', as<(night: BonusNightInput) => Changed>(), 'first'),
  deleteMultiplier: request('delete-competition-multiplier', as<(id: string) => Changed>()),
  standings: request('get-competition-standings', as<(id: string) => CompetitionStandings>()),
  orgStandings: request('get-org-competition-standings', as<(id: string) => OrgStandings>()),
  /** Writes the table on screen; without one, this computer's own. */
  exportStandings: request(
    'export-competition-standings',
    as<(id: string, table?: readonly TableRow[]) => StandingsExported>(),
  ),
};
