/**
 * The application's account subsystem with a sandbox as its account server. The configuration is read once, when the
 * application loads: a test file that needs more of `main/` imports it with `await import(…)`.
 */
import './user-data.ts';

import { after } from 'node:test';
import { type Sent, startSandbox } from '../../sandbox/server.ts';

/** What the account server was asked; emptied by each test that counts. */
export const requests: Sent[] = [];

/** What the account server wrote to its log, such as the codes it would mail. */
export const lines: string[] = [];

/** By path: what the account server waits for before it even looks at a request. */
export const held: Record<string, Promise<unknown> | undefined> = {};

export const sandbox = await startSandbox({
  log: (line) => lines.push(line),
  onRequest: (sent) => {
    requests.push(sent);
    return held[sent.path];
  },
});
process.env.SERVER_URL = sandbox.url;
after(sandbox.close);

export const paths = () => requests.map(({ method, path }) => `${method} ${path}`);

/** For `mock.timers`: the deadlines of requests. Node's types do not list them yet. */
export const DEADLINES = 'AbortSignal.timeout' as 'setTimeout';

export const HOST = { email: 'robin@harbour.example', password: 'correct horse battery' };

const host = sandbox.accounts.add({
  email: HOST.email,
  businessname: 'Harbour Bingo',
  firstname: 'Robin',
  lastname: 'Vale',
  organisation_id: null,
});
sandbox.accounts.setPassword(host, HOST.password);
