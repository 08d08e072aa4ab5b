/** A link that names its game, for an address that all games share. */
export const withGameCode = (url: string, code: string | null): string =>
  code ? `${url}${url.includes('?') ? '&' : '?'}code=${encodeURIComponent(code)}` : url;
