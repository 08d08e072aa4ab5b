/** From the account server, for one game. */
export interface TunnelCredentials {
  serverAddr: string;
  serverPort: number;
  token: string;
}

export interface PublishedPort {
  /** The start of the proxy's name, such as "bingo-game". */
  name: string;
  /** The game's code, which is also its part of the address. */
  code: string;
  localPort: number;
  logFile: string;
}

/** A quote or a line break from outside could otherwise begin a line of its own, and publish other ports of this computer. */
const quoted = (text: unknown) => JSON.stringify(String(text)).replaceAll('\x7f', '\\u007f');

/** The configuration of the tunnel client, which publishes one port of this computer. */
export const tunnelConfiguration = (credentials: TunnelCredentials, port: PublishedPort): string => {
  const { serverAddr, serverPort, token } = credentials;
  const { name, code, localPort, logFile } = port;
  if (!Number.isInteger(serverPort) || serverPort < 1 || serverPort > 65_535) {
    throw new Error('The server returned a port that cannot be used.');
  }
  if (!/^[a-z0-9]+$/i.test(code)) throw new Error('The server returned a game code that cannot be used.');
  return `
  serverAddr = ${quoted(serverAddr)}
  serverPort = ${serverPort}
  log.level = "info"
  log.to = ${quoted(logFile)}
  [auth]
  method = "token"
  token = ${quoted(token)}
  [transport]
  protocol = "kcp"
  [[proxies]]
  name = "${name}-${code}"
  type = "http"
  localIP = "127.0.0.1"
  localPort = ${localPort}
  subdomain = "${code.toLowerCase()}"
  transport.useEncryption = true
  transport.useCompression = true
`;
};
