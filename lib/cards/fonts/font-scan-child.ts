// A process of its own: reading every installed font takes seconds, and the core drives the projector meanwhile.
import { errorMessage } from '../../common/error-message.ts';
import type { FontReply, FontRequest } from './font-process.ts';
import { findUncoveredChars, listFontFamilies } from './font-scan.ts';

process.title = process.argv[2] ?? process.title;

const answer = async (request: FontRequest): Promise<FontReply> =>
  request.op === 'list'
    ? { ok: true, families: await listFontFamilies(request.dirs) }
    : { ok: true, left: [...(await findUncoveredChars(request.chars, request.dirs))] };

process.once('message', async (request: FontRequest) => {
  const reply = await answer(request).catch((error): FontReply => ({ ok: false, error: errorMessage(error) }));
  process.send?.(reply);
});
