/*
 * Checks that a request is ended by silence or by its caller, without any real waiting. A pretend
 * server holds its answer back until the test releases it, and the mocked clock moves only by
 * `tick`. So each step first brings the code to where it waits, and only then moves time.
 */
import assert from 'node:assert/strict';
import { mock, test } from 'node:test';
import { patientFetch } from './patient-fetch.ts';

// Only `setTimeout` is mocked: `startRead` needs a real `setImmediate`.
mock.timers.enable({ apis: ['setTimeout'] });

const SILENCE = 30_000;

/** A server that says what the test lets it say. */
const startServer = () => {
  let say = (_text: string) => {};
  const answered = Promise.withResolvers<void>();
  const send = async (_address: string, { signal }: { signal: AbortSignal }) => {
    const silent = new Promise<never>((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));
    await Promise.race([answered.promise, silent]);
    const body = new ReadableStream<Uint8Array>({
      start(stream) {
        say = (text) => stream.enqueue(new TextEncoder().encode(text));
        signal.addEventListener('abort', () => stream.error(signal.reason));
      },
    });
    return new Response(body, { status: 201 });
  };
  return { send, answer: answered.resolve, say: (text: string) => say(text) };
};

test('a server that gives no answer is given up', async () => {
  const answer = patientFetch(startServer().send, 'https://server.example', SILENCE, {});
  mock.timers.tick(SILENCE);
  await assert.rejects(answer, { message: 'Request timed out' });
});

test('an answer may take any time as long as it goes on, and as long as nobody reads it', async () => {
  const server = startServer();
  server.answer();
  const answer = await patientFetch(server.send, 'https://server.example', SILENCE, {});
  assert.equal(answer.status, 201);
  mock.timers.tick(3 * SILENCE);
  const reader = answer.body?.getReader();
  /** Resolves once the read waits for the server. */
  const startRead = async () => {
    const read = reader?.read();
    read?.catch(() => {});
    // Lets the pending promise steps run, so that the read has set its timer before the clock is
    // moved.
    await new Promise(setImmediate);
    // Wrapped in an object: an async function that returned the bare promise would wait for the
    // read to end.
    return { read };
  };
  for (const part of ['a', 'b', 'c']) {
    const { read } = await startRead();
    // Three waits of 29,999 ms exceed one silence by far, so this passes only when each read gets
    // a timer of its own.
    mock.timers.tick(SILENCE - 1);
    server.say(part);
    assert.equal(new TextDecoder().decode((await read)?.value), part);
  }
  const { read } = await startRead();
  mock.timers.tick(SILENCE);
  await assert.rejects(async () => read, { message: 'Request timed out' });
});

test('whoever asked can call it off', async () => {
  const caller = new AbortController();
  const answer = patientFetch(startServer().send, 'https://server.example', SILENCE, { signal: caller.signal });
  caller.abort(new Error('No need'));
  await assert.rejects(answer, { message: 'No need' });
});
