/** What the host gets to read when the account server did not do what was asked. */
import { errorMessage } from '../common/error-message.ts';

export const UNREACHABLE = 'The account server cannot be reached. Check your internet connection.';

/** Why a request failed on the way. */
export const failureMessage = (error: unknown): string => {
  // The second is said of an answer that broke off.
  if (error instanceof TypeError && ['fetch failed', 'terminated'].includes(error.message)) {
    return UNREACHABLE;
  }
  // What came was not JSON: most often the error page of something between here and the server.
  if (error instanceof SyntaxError) return 'The account server is not answering properly. Try again in a few minutes.';
  return errorMessage(error);
};

/** The server's own words in a record that it answered, when there are any to read. */
export const serverWords = (record: unknown): string | undefined => {
  const { message } = Object(record);
  return typeof message === 'string' && message ? message : undefined;
};

/** The server's own words for a refusal; a record without any and the page that a proxy sends are not for reading. */
export const refusalMessage = async (response: Response): Promise<string> => {
  const body = (await response.text()).trim();
  const withoutWords = `Server returned ${response.status}`;
  try {
    return serverWords(JSON.parse(body)) ?? withoutWords;
  } catch {
    return body && !body.startsWith('<') ? body : withoutWords;
  }
};
