import { basename, join } from 'node:path';
import { sendFile } from '../lib/http/files.ts';
import type { Responder } from '../lib/http/responder.ts';

/** The online theme library: its list, and the theme files and previews that the list names. */
export const themeLibrary: Responder = (request, { pathname }) =>
  sendFile(join(import.meta.dirname, 'themes', basename(pathname)), request);
