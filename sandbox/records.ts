import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** What one part of the sandbox remembers: changed in place, then saved. */
export interface Records<Content> {
  readonly content: Content;
  save(): void;
}

/** Opens `name` in the sandbox's folder, as `empty` the first time. Without a folder it lasts for the run. */
export const openRecords = <Content>(folder: string | undefined, name: string, empty: Content): Records<Content> => {
  if (!folder) return { content: empty, save() {} };
  const path = join(folder, `${name}.json`);
  const stored = (): Content => {
    try {
      return JSON.parse(readFileSync(path, 'utf8'));
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code === 'ENOENT') return empty;
      throw error;
    }
  };
  const content = stored();
  return {
    content,
    save() {
      mkdirSync(folder, { recursive: true });
      writeFileSync(`${path}.part`, JSON.stringify(content, null, 2), { mode: 0o600 });
      renameSync(`${path}.part`, path);
    },
  };
};
