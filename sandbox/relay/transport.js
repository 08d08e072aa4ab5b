/* Ties a phone's page to its game. Every page loads it first, on browsers that may be years old. */
(() => {
  const OWNER_KEY = 'relayPassOwner';
  const plainFetch = window.fetch;
  if (plainFetch) {
    window.fetch = (input, init) => {
      const request = new Request(input, init);
      const code = new URLSearchParams(location.search).get('code');
      if (code && new URL(request.url).origin === location.origin) request.headers.set('x-game-code', code);
      return plainFetch(request);
    };
  }

  // All hosts' games share this address, and with it the phone's storage: a Pass is good with its own host alone.
  window.__taveloCheckOwner = (owner) => {
    if (!owner) return;
    try {
      const before = localStorage.getItem(OWNER_KEY);
      if (before && before !== owner) {
        localStorage.removeItem('bingoPassCode');
        localStorage.removeItem('bingoPassName');
      }
      localStorage.setItem(OWNER_KEY, owner);
    } catch {
      // Without storage there is no Pass either.
    }
  };
})();
