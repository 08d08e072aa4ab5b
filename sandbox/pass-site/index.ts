/**
 * Stands in for the hosted Pass site, where a player signs in once for all games. A game's page sends its phone here and gets
 * it back with a token, which the host's application exchanges for the player's Pass.
 */
import { randomInt } from 'node:crypto';
import { text as readText } from 'node:stream/consumers';
import { Refusal } from '../../lib/http/refusal.ts';
import type { Responder } from '../../lib/http/responder.ts';
import { type Call, routes } from '../../lib/http/routes.ts';
import type { Relay } from '../relay/index.ts';
import { createVouchers } from '../relay/vouchers.ts';
import type { Routes } from '../routes.ts';
import { codePage, passPage, signInPage, wrongLinkPage } from './pages.ts';
import type { Pass, Passes } from './passes.ts';

const CODE_LIFE = 15 * 60_000;
const TOKEN_LIFE = 5 * 60_000;
const MOST_TRIES = 5;

const COOKIE = 'tavelo-pass';
const WEEKS = 8 * 7 * 24 * 3600;

/** Where a phone may be sent back to. Anybody can make up a link to this site. */
const PLAYER_PAGES = new Set(['/join', '/digital', '/claim', '/claim/round']);

interface Attempt {
  email: string;
  code: string;
  tries: number;
}

const redirect = (to: string, headers: Record<string, string> = {}) =>
  new Response(null, { status: 303, headers: { Location: to, 'Referrer-Policy': 'no-referrer', ...headers } });

export const openPassSite = ({
  passes,
  relay,
  log,
}: {
  passes: Passes;
  relay: () => Promise<Relay>;
  log: (line: string) => void;
}): { pages: Responder; api: Routes } => {
  const attempts = createVouchers<Attempt>(CODE_LIFE);
  const tokens = createVouchers<Pass>(TOKEN_LIFE);

  const signedIn = ({ request }: Call) => {
    const [, key] = new RegExp(`(?:^|; )${COOKIE}=([\\w-]+)`).exec(request.headers.cookie ?? '') ?? [];
    return key ? passes.ofBrowser(key) : undefined;
  };

  /** The way back into the game that the phone came from; null when the link names none of our own relay's pages. */
  const wayBack = async ({ query }: Call): Promise<URL | null> => {
    const back = URL.parse(query.get('return') ?? '');
    return back && back.origin === (await relay()).url && PLAYER_PAGES.has(back.pathname) ? back : null;
  };

  const returnWith = (back: URL, pass: Pass | undefined) => {
    back.searchParams.delete('pt');
    back.searchParams.delete('nopass');
    if (pass) back.searchParams.set('pt', tokens.issue(pass));
    else back.searchParams.set('nopass', '1');
    return back.href;
  };

  const askForCode = (email: string) => {
    const code = String(randomInt(1_000_000)).padStart(6, '0');
    // Logs get passed around, so they name nobody.
    log(`Player Pass sign-in code: ${code}`);
    return codePage({ attempt: attempts.issue({ email, code, tries: 0 }), isNew: !passes.withEmail(email) });
  };

  /** Takes the player to `done` once the site knows who they are, and asks on until then. */
  const answerForm = async (call: Call, done: (pass: Pass) => string): Promise<Response> => {
    const form = new URLSearchParams(await readText(call.request));
    const field = (name: string) => form.get(name)?.trim() ?? '';
    const known = signedIn(call);
    if (known && field('go')) return redirect(done(known));
    const email = field('email').toLowerCase();
    if (email.includes('@')) return askForCode(email);

    const game = call.query.get('g');
    const attempt = attempts.read(field('attempt'));
    if (!attempt) return signInPage({ game, error: 'That code is too old. Ask for a new one.' });
    const player = passes.withEmail(attempt.email);
    const displayName = field('name').slice(0, 40);
    if (field('code') !== attempt.code || !(player || displayName)) {
      attempt.tries += 1;
      if (attempt.tries < MOST_TRIES) {
        return codePage({ attempt: field('attempt'), isNew: !player, error: 'That is not the code.' });
      }
      attempts.spend(field('attempt'));
      return signInPage({ game, error: 'That was not the code. Ask for a new one.' });
    }
    attempts.spend(field('attempt'));
    const pass = player ?? passes.add({ email: attempt.email, displayName });
    const cookie = `${COOKIE}=${passes.signIn(pass)}; Path=/pass; Max-Age=${WEEKS}; HttpOnly; SameSite=Lax`;
    return redirect(done(pass), { 'Set-Cookie': cookie });
  };

  return {
    pages: routes({
      'GET /pass': (call) => {
        const pass = signedIn(call);
        return pass ? passPage(pass) : signInPage({ game: null });
      },
      'POST /pass': (call) => answerForm(call, () => '/pass'),
      'GET /pass/link': async (call) => {
        const back = await wayBack(call);
        if (!back) return wrongLinkPage();
        const pass = signedIn(call);
        return call.query.has('probe')
          ? redirect(returnWith(back, pass))
          : signInPage({ pass, game: call.query.get('g') });
      },
      'POST /pass/link': async (call) => {
        const back = await wayBack(call);
        return back ? answerForm(call, (pass) => returnWith(back, pass)) : wrongLinkPage();
      },
    }),

    api: {
      'POST /pass/link/redeem': (call) => {
        call.signedIn();
        const pass = tokens.spend(call.body.token);
        if (!pass) throw new Refusal(404, 'That sign-in link was used before, or is too old. Scan the code again.');
        return { code: pass.code, displayName: pass.displayName };
      },
    },
  };
};
