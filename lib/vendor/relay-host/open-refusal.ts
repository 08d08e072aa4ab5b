const OPEN_REFUSALS: Readonly<Record<string, string>> = {
  'too-many-opens':
    'Too many games have been started on this account in the last few minutes. Please wait ten minutes and try again.',
  'already-open': 'This app already has a game open. Stop it before starting another.',
  'too-many-games': 'This account is already running as many games as it can at once. Stop one and try again.',
  'no free game code': 'The game service is full at the moment. Please try again shortly.',
  'client-too-old': 'This version of the app is too old to run a digital game. Please update it.',
};

/** The relay would not open a game. The message is in the host's words. */
export class OpenRefusal extends Error {
  /** As the relay gave it, or "refused". */
  readonly code: string;

  constructor(code: string | undefined) {
    super(code ? (OPEN_REFUSALS[code] ?? code) : 'The relay refused to open a game');
    this.code = code || 'refused';
  }
}
