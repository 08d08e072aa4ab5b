import { isRecord } from './storage/read.ts';

/** What the host's computer answers: what was asked for, or words for the player to read. */
export interface Answer<Asked> {
  ok: boolean;
  status: number;
  body: Partial<Asked> & { message?: string };
}

/** Asks the host's computer, with `sent` as JSON when there is any. Rejects without an answer, or with one that cannot be read. */
export const ask = async <Asked>(path: string, sent?: object): Promise<Answer<Asked>> => {
  const options = { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(sent) };
  const answer = await fetch(path, sent && options);
  const body: unknown = await answer.json();
  return { ok: answer.ok, status: answer.status, body: (isRecord(body) ? body : {}) as Answer<Asked>['body'] };
};
