import { patientFetch } from '../../lib/http/patient-fetch.ts';
import { readCapped } from '../../lib/http/read-capped.ts';
import { config } from '../configuration/index.ts';
import { type AccountRequest, fetchWithAuth } from './fetch-with-auth.ts';

const SILENCE_MS = 30_000;
const MAX_RECORD_BYTES = 4 * 1024 * 1024;

/** Sends a request of the signed-in host to a path of the account server; ends it when the server falls silent. */
export const sendToServer = (path: string, request: AccountRequest = {}, silenceMs = SILENCE_MS) =>
  patientFetch(fetchWithAuth, `${config.SERVER_URL}${path}`, silenceMs, request);

/** The JSON record in an answer; empty when there is none that can be read. */
export const recordIn = async (response: Response): Promise<object> => {
  const read = async () =>
    response.body ? JSON.parse((await readCapped(response, MAX_RECORD_BYTES)).toString()) : response.json();
  return Object(
    await read().catch((error) => {
      if (error instanceof SyntaxError) return {};
      throw error;
    }),
  );
};

export const jsonRequest = (record: object): AccountRequest => ({
  method: 'POST',
  headers: { 'Content-Type': 'application/json' },
  body: JSON.stringify(record),
});
