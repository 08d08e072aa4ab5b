/** A page of the game, with the game's code when it is known. */
export const gameLink = (page: '/digital' | '/join', code: string | null | undefined): string =>
  code ? `${page}?code=${encodeURIComponent(code)}` : page;
