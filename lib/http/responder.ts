import type { IncomingMessage } from 'node:http';

/** Answers a request, or leaves it to the responder after it by giving nothing. The address is the request's own, of any host. */
export type Responder = (
  request: IncomingMessage,
  address: URL,
) => Response | undefined | Promise<Response | undefined>;
