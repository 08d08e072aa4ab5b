/**
 * The address of the hosted Pass page: its own when it has one, else beside the account server, so that a build for
 * another account server points its players there too.
 */
export const hostedPassUrl = (serverUrl: string, passUrl: string): string | null => {
  const own = passUrl.trim().replace(/\/$/, '');
  if (own) return own;
  const site = serverUrl.replace(/\/api\/v\d+\/?$/, '').replace(/\/$/, '');
  return site ? `${site}/pass` : null;
};

/**
 * Where a player signs in and is sent back to `returnUrl`. The Pass page may lie at a short address of its own, but signing in
 * always has its place at the root of that site.
 */
export const hostedPassLinkUrl = (passPage: string, returnUrl: string, gameCode: string): string | null => {
  const site = URL.parse(passPage);
  if (!site) return null;
  // Escaped whole: the way back has a query of its own. The code is there for the player to read.
  return `${site.origin}/pass/link?return=${encodeURIComponent(returnUrl)}&g=${encodeURIComponent(gameCode)}`;
};
