import { type ChildProcess, fork } from 'node:child_process';
import { join } from 'node:path';
import { errorMessage } from '../../common/error-message.ts';

/** The work never began; the same work can be done in the core instead. A process that began and died is not tried again. */
export class StartFailed extends Error {}

export type FontRequest = { op: 'scan'; chars: string[]; dirs: string[] } | { op: 'list'; dirs: string[] };
export type FontReply = { ok: true; left?: string[]; families?: string[] } | { ok: false; error: string };

/** Starts the process that reads fonts, under a name by which the host finds it among the running ones. */
const startFontProcess = (name: string) => () =>
  fork(join(import.meta.dirname, 'font-scan-child.ts'), [name], { execArgv: [], stdio: 'ignore' });

/** One question to a process of its own, which ends with the answer, at the limit or when it dies, whichever comes first. */
export const askChild = async (
  request: FontRequest,
  limitMs: number,
  start: () => ChildProcess,
): Promise<Extract<FontReply, { ok: true }>> => {
  let child: ChildProcess;
  try {
    child = start();
  } catch (error) {
    throw new StartFailed(errorMessage(error), { cause: error });
  }
  const { promise, resolve, reject } = Promise.withResolvers<Extract<FontReply, { ok: true }>>();
  let started = false;
  const fail = (message: string) => reject(started ? new Error(message) : new StartFailed(message));
  const limit = setTimeout(
    () => reject(new Error(`the font check did not finish within ${Math.round(limitMs / 1000)} s`)),
    limitMs,
  );
  child.on('spawn', () => {
    started = true;
    child.send(request, (error) => error && reject(error));
  });
  child.on('message', (reply: FontReply) => {
    if (reply.ok) resolve(reply);
    else reject(new Error(reply.error || 'the font check failed'));
  });
  child.on('error', (error) => fail(`the font check failed (${error.message})`));
  child.on('exit', (code) => fail(`the font check stopped (exit ${code})`));
  try {
    return await promise;
  } finally {
    clearTimeout(limit);
    child.kill('SIGKILL');
  }
};

export const scanInChild = async (
  chars: string[],
  dirs: string[],
  { start = startFontProcess('Tavelo Bingo font check'), limitMs = 60_000 } = {},
): Promise<Set<string>> => new Set((await askChild({ op: 'scan', chars, dirs }, limitMs, start)).left);

export const listInChild = async (
  dirs: string[],
  { start = startFontProcess('Tavelo Bingo font list'), limitMs = 120_000 } = {},
): Promise<string[]> => (await askChild({ op: 'list', dirs }, limitMs, start)).families ?? [];
