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
