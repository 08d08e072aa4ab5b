/** The pages of the hosted Pass site. They need no script. */
import { escapeHtml } from '../../lib/vendor/card-page/text.ts';
import type { Pass } from './passes.ts';

/**
 * Goes into every page as it is, so no page has to load a stylesheet. Names and addresses can be
 * long and without spaces, hence the wrapping at any point in paragraphs and buttons.
 */
const STYLE = `
:root { color-scheme: dark; font: 1.0625rem/1.5 system-ui, sans-serif; background: #0c1513; color: #eef4f1 }
body { max-width: 26rem; margin: 0 auto; padding: 2rem 1.25rem }
h1 { font-size: 1.6rem; line-height: 1.2; margin: 0 0 .75rem }
p { margin: 0 0 1.25rem; overflow-wrap: anywhere }
form { display: grid; gap: 1rem; margin: 0 0 2rem }
label { display: grid; gap: .375rem }
input, button { box-sizing: border-box; width: 100%; min-height: 3rem; padding: .5rem .875rem; font: inherit; border-radius: .625rem }
input { border: 1px solid #6d817a; background: #16221f; color: inherit }
button { border: 0; background: #7bd88f; color: #06130c; font-weight: 650; white-space: normal; overflow-wrap: anywhere }
.error { padding: .75rem .875rem; border-radius: .625rem; background: #571b1b }
.code { font: 700 1.75rem/1.2 ui-monospace, monospace; letter-spacing: .12em }`;

/**
 * Content is inserted as it comes, so callers must escape every value that a player or a link
 * supplied. The end tags of body and html may be left out in HTML.
 */
const page = (content: string, status = 200) =>
  new Response(
    `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>Your Player Pass</title><style>${STYLE}</style><body><main>${content}</main>`,
    {
      status,
      headers: {
        'Content-Type': 'text/html; charset=utf-8',
        'Cache-Control': 'no-store',
        // Addresses here can hold the way back into a game.
        'Referrer-Policy': 'no-referrer',
      },
    },
  );

/**
 * The alert role makes screen readers announce the error when it appears.
 */
const errorBox = (error: string | undefined) => (error ? `<p class="error" role="alert">${escapeHtml(error)}</p>` : '');

/**
 * The form has no action, so it posts to the address of the page itself with its query: the way
 * back and the game in a link survive each step. The label is not escaped here; pass fixed text
 * only.
 */
const emailForm = (label: string) => `<form method="post">
<label>${label}<input name="email" type="email" required maxlength="254" autocomplete="email"></label>
<button>Send me a code</button></form>`;

/** Asks who is there. Whoever is signed in can go on at once, or let somebody else sign in. */
export const signInPage = ({ pass, game, error }: { pass?: Pass; game: string | null; error?: string }) => {
  // The game comes straight from the query of the link, so it is escaped.
  const back = game ? `<p>We will bring you straight back to game ${escapeHtml(game)}.</p>` : '';
  // Undefined without a Pass, and then left out below. The "go" field counts only together with
  // the cookie of a signed-in browser. The bdi element keeps a name written from right to left
  // from reordering the words around it.
  const goOn =
    pass &&
    `<form method="post"><button name="go" value="on">Go on as <bdi>${escapeHtml(pass.displayName)}</bdi></button></form>`;
  return page(
    `<h1>Sign in to your Player Pass</h1>${errorBox(error)}${back}${goOn ?? ''}${emailForm(pass ? 'Not you? Your email address' : 'Your email address')}`,
  );
};

/**
 * The hidden attempt ties the typed code to the email address that asked for it, so the address
 * itself need not be sent again. The name is asked only for a new address, where the form is not
 * accepted without one.
 */
export const codePage = ({ attempt, isNew, error }: { attempt: string; isNew: boolean; error?: string }) => {
  const name =
    '<label>Your name<input name="name" required maxlength="40" autocomplete="nickname" placeholder="What should we call you?"></label>';
  return page(`<h1>Enter your code</h1>${errorBox(error)}
<p>Nobody is sent any mail here: the code stands in the application's log.</p>
<form method="post"><input type="hidden" name="attempt" value="${escapeHtml(attempt)}">
<label>Code<input name="code" required inputmode="numeric" maxlength="6" autocomplete="one-time-code"></label>
${isNew ? name : ''}<button>Sign in</button></form>`);
};

/**
 * The form posts to /pass like the sign-in page, so an address entered here leads to a new code
 * and, after it, to the other player's Pass.
 */
export const passPage = ({ displayName, code }: Pass) =>
  page(`<h1><bdi>${escapeHtml(displayName)}</bdi></h1><p class="code">${escapeHtml(code)}</p>
<p>You are signed in. Scan the code at your next game, and it counts.</p>${emailForm('Not you? Your email address')}`);

/**
 * Answers with status 400, for opening such a link as well as for posting to it.
 */
export const wrongLinkPage = () =>
  page('<h1>This link leads to no game</h1><p>Scan the code on the screen again.</p>', 400);
