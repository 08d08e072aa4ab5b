/** The game's code in the page's address: in the query on the relay, as the first label of the host name on a tunnel. */
const IPV4 = /^\d{1,3}(?:\.\d{1,3}){3}$/;
const TUNNEL_LABEL = /^[a-z0-9]{3,8}$/;

export const codeFromAddress = ({ search, hostname }: Pick<Location, 'search' | 'hostname'>): string | null => {
  const named = new URLSearchParams(search).get('code');
  if (named) return named.toUpperCase();
  const labels = hostname.toLowerCase().split('.');
  const [first = ''] = labels;
  const isGame = labels.length >= 3 && !IPV4.test(hostname) && first !== 'www' && TUNNEL_LABEL.test(first);
  return isGame ? first.toUpperCase() : null;
};
