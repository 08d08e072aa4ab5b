/** Keeps the game's code in the page's own address, where a reload finds it. */
import { changeQuery } from '../../shared/address/query.ts';
import { logo } from '../elements.ts';

/** The relay's address, which all games share. A tunnel's host name has the code as one more label. */
export const onSharedAddress = () =>
  typeof fetch === 'function' &&
  document.querySelector('script[src="/transport.js"]') !== null &&
  location.hostname.split('.').length <= 2;

export const logoOf = (code: string | null) => (code ? `/logo?code=${encodeURIComponent(code)}` : '/logo');

/** So that a reload finds its way back, and the relay knows whose logo to send. */
export const nameGameInUrl = (code: string | null) => {
  if (!code || !onSharedAddress()) return;
  if (new URLSearchParams(location.search).get('code')?.toUpperCase() === code) return;
  // The logo asked for before the game was known came to nothing.
  if (changeQuery((query) => query.set('code', code), false)) logo.src = logoOf(code);
};

export const forgetCodeInUrl = () => {
  if (new URLSearchParams(location.search).has('code')) changeQuery((query) => query.delete('code'), false);
};
