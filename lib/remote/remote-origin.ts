/** The remote answers at the laptop's own addresses, and to no other site's page: it comes under another name, whatever that resolves to. */

interface Address {
  address: string;
  family: string | number;
}

/** Every Host header that means this machine at this port. `interfaces` are its network interfaces, each with its addresses. */
export const remoteHosts = (
  interfaces: Readonly<Record<string, readonly Address[] | undefined>>,
  port: number,
): ReadonlySet<string> => {
  const addresses = Object.values(interfaces)
    .flatMap((list) => list ?? [])
    .filter(({ address, family }) => address && (family === 'IPv4' || family === 4))
    .map(({ address }) => address.toLowerCase());
  return new Set(['localhost', '127.0.0.1', ...addresses].map((name) => `${name}:${port}`));
};

/** Whether a request with these headers may reach the remote. Only a page names an origin, and only the remote's own is let in. */
export const remoteRequestAllowed = (
  { host, origin }: { host?: string | undefined; origin?: string | null | undefined },
  hosts: ReadonlySet<string>,
): boolean => {
  const name = host?.toLowerCase();
  return name !== undefined && hosts.has(name) && (!origin || origin === `http://${name}`);
};
