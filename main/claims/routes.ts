/** What players' phones are answered about Player Passes. With the switch off there is nothing there. */
import { join } from 'node:path';
import { readJson } from '../../lib/http/body.ts';
import { filesIn } from '../../lib/http/files.ts';
import { rateLimit } from '../../lib/http/rate-limit.ts';
import { Refusal } from '../../lib/http/refusal.ts';
import type { Responder } from '../../lib/http/responder.ts';
import { type Call, type Route, routes } from '../../lib/http/routes.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { applicationFolder } from '../shell/index.ts';
import { claimContext } from './claim-context.ts';
import { claimPass } from './pass-claim.ts';
import { redeemPassLink } from './pass-link.ts';
import { passView } from './pass-view.ts';
import { claimRound } from './round-claim.ts';
import { roundView } from './round-view.ts';

const LARGEST_BODY = 8192;

const requirePasses = () => {
  if (!playerIdentityEnabled()) throw new Refusal(404, 'Not available');
};

type Limit = ReturnType<typeof rateLimit>;

const look =
  (limit: Limit, answer: Route): Route =>
  (call) => {
    limit(call);
    requirePasses();
    return answer(call);
  };

const take =
  (limit: Limit, answer: (body: Record<string, unknown>) => unknown): Route =>
  async (call: Call) => {
    limit(call);
    const body = await readJson(call.request, LARGEST_BODY);
    requirePasses();
    try {
      return await answer(body);
    } catch (error) {
      if (error instanceof Refusal) throw error;
      console.error(`${call.route} failed:`, error);
      throw new Refusal(500, 'Something went wrong. Ask the host for help.');
    }
  };

/** For one server: each counts for itself. A whole room may come at once, and all of it from one address. */
const claimApi = (): Responder => {
  const lookups = rateLimit({
    max: 120,
    message: 'Too many lookups from this connection. Wait a minute and try again.',
  });
  const tooMany = 'Too many attempts from this connection. Wait a minute and try again.';
  const attempts = rateLimit({ max: 120, message: tooMany });
  const signIns = rateLimit({ max: 600, message: tooMany });
  return routes({
    'GET /api/claim/context': ({ query }) => {
      requirePasses();
      return claimContext(query.get('return'));
    },
    'GET /api/claim/game-context': look(lookups, ({ query }) => roundView(query.get('code'), query.get('mode'))),
    'GET /api/pass/:code': look(lookups, ({ params }) => passView(params.code)),
    'POST /api/claim': take(attempts, claimPass),
    'POST /api/claim/round': take(attempts, claimRound),
    'POST /api/claim/link': take(signIns, redeemPassLink),
  });
};

const pages = filesIn(join(applicationFolder, 'dist', 'public'));

const PASS_PAGES = new Set(['/claim', '/claim/round', '/pass', '/badge-icons.js']);

const passPages: Responder = (request, address) => {
  if (!PASS_PAGES.has(address.pathname.replace(/\.html$/, ''))) return undefined;
  return playerIdentityEnabled() ? pages(request, address) : new Response('Not available', { status: 404 });
};

const transportFile: Responder = (request, address) =>
  address.pathname === '/transport.js' ? pages(request, address) : undefined;

/** The way in asks whether somebody plays on paper or on their phone. Without Passes there is nothing to ask. */
const choosePage: Responder = (request, address) =>
  address.pathname === '/join' && playerIdentityEnabled() ? pages(request, address) : undefined;

export const claimServerRoutes = (): Responder[] => [claimApi(), passPages, transportFile];

/** For the server of a phone game, which has every other page. */
export const gameServerRoutes = (): Responder[] => [claimApi(), passPages, choosePage];
