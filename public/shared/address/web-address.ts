const LOCAL_HOSTS = ['localhost', '127.0.0.1'];

const parse = (value: unknown): URL | null => {
  try {
    return new URL(String(value));
  } catch {
    return null;
  }
};

/** An address from the host as the page may follow it; the empty text for any other. */
export const webAddress = (value: unknown): string => {
  const address = parse(value);
  const safe =
    address?.protocol === 'https:' || (address?.protocol === 'http:' && LOCAL_HOSTS.includes(address.hostname));
  return address && safe ? address.href : '';
};

const WEB = /^https?:\/\//i;
const HOST_WITH_PORT = /^[a-z0-9.-]+:\d{1,5}(?:[/?#]|$)/i;
const SCHEME = /^[a-z][a-z0-9+.-]*:/i;

/** The host types this link by hand, often without "https://". A link that could be anything but a web page is none. */
export const reviewUrl = (link: unknown): string | null => {
  const typed = typeof link === 'string' ? link.trim() : '';
  if (!typed) return null;
  if (WEB.test(typed)) return typed;
  return SCHEME.test(typed) && !HOST_WITH_PORT.test(typed) ? null : `https://${typed}`;
};
