const LIVE = 'tavelo-bingo.db';
const DEMO = 'tavelo-bingo-DEMO.db';
const SCRATCH = 'tavelo-bingo-SCRATCH.db';

const LABELS: Record<string, string> = { [LIVE]: 'live', [DEMO]: 'demo', [SCRATCH]: 'scratch' };

type Environment = Record<string, string | undefined>;

/** An empty library to try a feature in. */
const isScratchMode = (environment: Environment): boolean => environment.TAVELO_BINGO_SCRATCH === '1';

/** A library of its own for recording tutorials. */
const isDemoMode = (parameters: readonly string[], environment: Environment): boolean =>
  parameters.includes('--demo') || environment.TAVELO_BINGO_DEMO === '1';

/** The database that a launch opens. */
export const databaseFileName = (parameters: readonly string[], environment: Environment): string => {
  if (isScratchMode(environment)) return SCRATCH;
  return isDemoMode(parameters, environment) ? DEMO : LIVE;
};

export const databaseLabel = (fileName: string): string => LABELS[fileName] ?? 'other';
