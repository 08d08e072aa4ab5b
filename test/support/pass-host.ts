/** The pages about Player Passes, and a host's computer that answers them as the test says. */
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { after } from 'node:test';
import type { ClaimContext, ClaimGameContext, PassView } from '../../lib/common/claims/answers.ts';
import { parseJson } from '../../lib/http/body.ts';
import { filesIn } from '../../lib/http/files.ts';
import { Refusal } from '../../lib/http/refusal.ts';
import { routes } from '../../lib/http/routes.ts';
import { createWebServer, listen } from '../../lib/http/server.ts';

export const CONTEXT: ClaimContext = {
  businessName: null,
  gameLive: false,
  roundLive: true,
  gameCode: null,
  hostedReachable: true,
  passUrl: null,
  signInUrl: null,
};

export const ROUND: ClaimGameContext = {
  live: true,
  venueName: 'The Anchor',
  playlistName: 'Friday Hits',
  roundLabel: 'Round 3',
  mode: 'paper',
  gameLive: false,
  gameCode: null,
  displayName: 'Sam',
  defaultCards: 2,
  maxCards: 4,
  alreadyClaimed: false,
  claimedCards: null,
  issuedCards: null,
  needsCardNumbers: true,
  cardNumbers: [],
};

export const PASS: PassView = {
  code: '7K2M9Q',
  displayName: 'Sam',
  gamesPlayed: 12,
  cardsPlayed: 30,
  wins: 3,
  badges: [],
  standings: [],
};

export const openPassHost = async () => {
  /** A function is asked anew each time, and may refuse. */
  const answers: Record<'context' | 'round' | 'pass' | 'link' | 'claim' | 'claimRound', unknown> = {
    context: CONTEXT,
    round: ROUND,
    pass: PASS,
    link: { success: true, code: '7K2M9Q', displayName: 'Sam' },
    claim: { success: true, code: '7K2M9Q', displayName: 'Sam' },
    claimRound: null,
  };
  const asked: { path: string; sent?: Record<string, unknown> }[] = [];
  const answer =
    (name: keyof typeof answers) =>
    async ({ request }: { request: import('node:http').IncomingMessage }) => {
      const sent = request.method === 'POST' ? parseJson(await text(request)) : undefined;
      asked.push({ path: request.url ?? '', sent });
      const given = answers[name];
      return typeof given === 'function' ? given(sent) : given;
    };
  const server = createWebServer(
    routes({
      'GET /api/claim/context': answer('context'),
      'GET /api/claim/game-context': answer('round'),
      'POST /api/claim/round': answer('claimRound'),
      'POST /api/claim/link': answer('link'),
      'POST /api/claim': answer('claim'),
      'GET /api/pass/:code': answer('pass'),
    }),
    filesIn(join(import.meta.dirname, '../../dist/public')),
  );
  const url = `http://localhost:${await listen(server, 0, '127.0.0.1')}`;
  after(() => server.close().closeAllConnections());
  return { url, answers, asked };
};

export const refuse =
  (status: number, message: string, details = {}) =>
  () => {
    throw new Refusal(status, message, { details });
  };
