/** The content pack. Only the core speaks of it with the account server: no address of a file reaches a page. */
import { createWriteStream } from 'node:fs';
import { extname, join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { failureMessage, serverWords } from '../../lib/account/failure-message.ts';
import type { OwnPack, PackCatalogue, PackDownload, PackDownloaded, PackRefused } from '../../lib/common/packs/pack.ts';
import { replaceFile } from '../../lib/files/replace-file.ts';
import { jsonRequest, recordIn, sendToServer } from '../account/index.ts';
import { type Caller, chooseSaveFile, downloadsFolder, handle } from '../shell/index.ts';

const failed = (what: string, error: unknown): PackRefused => {
  console.error(`${what} failed:`, error);
  return { error: failureMessage(error) };
};

/** The server's answer as it came, or what the host gets to read. */
const ostrelPackRequest = async <Answer extends object>(
  pathSuffix: string,
  options: Parameters<typeof sendToServer>[1] = {},
): Promise<Answer | PackRefused> => {
  try {
    const response = await sendToServer(`/ostrel-packs${pathSuffix}`, options);
    const record = await recordIn(response);
    if (response.ok) return record as Answer;
    return { error: serverWords(record) ?? `Request failed (${response.status})` };
  } catch (error) {
    return failed(`Ostrel Pack ${pathSuffix}`, error);
  }
};

/** Only the last part of the server's name for the file counts: the rest could lead anywhere. */
const nameOfFile = (response: Response, otherwise: string): string => {
  const [, name = ''] = /filename="([^"]*)"/.exec(response.headers.get('Content-Disposition') ?? '') ?? [];
  return name.replace(/^.*[/\\]/s, '') || otherwise;
};

/** Fetches a file of the pack to where the host wants it. One that breaks off leaves what was there before. */
const download = async ({ window }: Caller, slug: string, type: PackDownload): Promise<PackDownloaded> => {
  try {
    const response = await sendToServer(
      `/ostrel-packs/download/${encodeURIComponent(slug)}/${encodeURIComponent(type)}`,
    );
    if (!response.ok) {
      return { error: serverWords(await recordIn(response)) ?? `Download failed (${response.status})` };
    }
    const name = nameOfFile(response, `${slug}-${type}`);
    const extensions = [extname(name).slice(1) || '*'];
    const filePath = await chooseSaveFile(window, {
      title: 'Save Download',
      defaultPath: join(downloadsFolder(), name),
      filters: [{ name: 'Ostrel Pack', extensions }],
    });
    if (!filePath) {
      await response.body?.cancel();
      return { canceled: true };
    }
    await replaceFile(filePath, (unfinished) => pipeline(response.body ?? [], createWriteStream(unfinished)));
    console.log('Ostrel Pack file saved:', filePath);
    return { success: true, filePath };
  } catch (error) {
    return failed('Ostrel Pack download', error);
  }
};

export const registerPacks = () => {
  handle('ostrel-pack-catalogue', () => ostrelPackRequest<PackCatalogue>('/catalogue'));
  handle('ostrel-pack-me', () => ostrelPackRequest<OwnPack>('/me'));
  handle('ostrel-pack-select', (_caller, slugs) => ostrelPackRequest('/selection', jsonRequest({ slugs })));
  handle('ostrel-pack-download', download);
};
