import { fork } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { join } from 'node:path';
import type { ProbeAnswer } from './probe-process.ts';

const PROCESSES = Math.min(4, Math.ceil(availableParallelism() / 2));

const startProcess = () => {
  const child = fork(join(import.meta.dirname, 'probe-process.ts'), {
    execArgv: [],
    stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
  });
  const waiting = new Map<number, PromiseWithResolvers<number>>();
  let lastId = 0;

  const settle = (answer: ProbeAnswer) => {
    const question = waiting.get(answer.id);
    waiting.delete(answer.id);
    if ('length' in answer) question?.resolve(answer.length);
    else question?.reject(new Error(answer.error));
  };
  const giveUp = () => {
    for (const id of waiting.keys()) settle({ id, error: 'The prober was cut off' });
  };
  child.on('message', settle).on('error', giveUp).on('exit', giveUp);

  return {
    child,
    lengthOf(path: string): Promise<number> {
      const id = ++lastId;
      const question = Promise.withResolvers<number>();
      waiting.set(id, question);
      child.send({ id, path }, (failure) => failure && settle({ id, error: failure.message }));
      return question.promise;
    },
  };
};

/**
 * Reads the lengths of many media files. Starting a program takes the longer, the more memory its starter holds, and holds
 * the starter up meanwhile; so small processes do it in place of the core. Each is started when it is first needed.
 */
export class Probers implements Disposable {
  readonly #processes: ReturnType<typeof startProcess>[] = [];
  #asked = 0;

  lengthOf(path: string): Promise<number> {
    const turn = this.#asked++ % PROCESSES;
    const started = this.#processes[turn];
    const prober = started?.child.connected ? started : startProcess();
    this.#processes[turn] = prober;
    return prober.lengthOf(path);
  }

  [Symbol.dispose]() {
    for (const { child } of this.#processes) if (child.connected) child.disconnect();
  }
}
