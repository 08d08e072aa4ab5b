/** Requests to servers that may fall silent. */

/** What the host reads when a server gave nothing for too long. */
export const TIMED_OUT = 'Request timed out';

type Send<Request, Answer> = (address: string, request: Request & { signal: AbortSignal }) => Promise<Answer>;

/**
 * Sends a request with `send`, which is `fetch` or takes the same. It ends once its answer, or the next part of it, is
 * awaited for longer than `silenceMs`; an answer that keeps coming, and one that nobody reads just now, may take any time.
 */
export const patientFetch = async <Answer extends Response, Request extends RequestInit>(
  send: Send<Request, Answer>,
  address: string,
  silenceMs: number,
  request: Request,
): Promise<Answer | Response> => {
  const silence = new AbortController();
  const heard = async <Value>(next: Promise<Value>): Promise<Value> => {
    const timer = setTimeout(() => silence.abort(new Error(TIMED_OUT)), silenceMs);
    try {
      return await next;
    } finally {
      clearTimeout(timer);
    }
  };
  const signal = request.signal ? AbortSignal.any([request.signal, silence.signal]) : silence.signal;
  const response = await heard(send(address, { ...request, signal }));
  if (!response.body) return response;
  const reader = response.body.getReader();
  const body = new ReadableStream<Uint8Array>(
    {
      async pull(stream) {
        const { done, value } = await heard(reader.read());
        if (done) stream.close();
        else stream.enqueue(value);
      },
      cancel: (reason) => reader.cancel(reason),
    },
    // Nothing is read ahead: a reader who waits for something else must not look like a silent server.
    { highWaterMark: 0 },
  );
  return new Response(body, response);
};
