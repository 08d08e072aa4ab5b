/** Thrown by whatever answers a request: the status, the words that a person gets to read, and what a page goes by. */
export class Refusal extends Error {
  readonly status: number;
  readonly details: Readonly<Record<string, unknown>>;
  readonly headers: Readonly<Record<string, string>>;

  constructor(
    status: number,
    message: string,
    {
      details = {},
      headers = {},
    }: {
      /** Sent beside the message, such as `{ reason: 'taken' }`. */
      details?: Record<string, unknown>;
      headers?: Record<string, string>;
    } = {},
  ) {
    super(message);
    this.status = status;
    this.details = details;
    this.headers = headers;
  }
}

export const refusalAnswer = ({ status, message, details, headers }: Refusal): Response =>
  Response.json({ message, ...details }, { status, headers });
