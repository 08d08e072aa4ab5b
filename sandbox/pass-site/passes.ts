import { createHash, randomBytes } from 'node:crypto';
import { generatePlayerCode } from '../../lib/players/player-code.ts';
import { openRecords } from '../records.ts';

/** A player as the account server knows them. */
export interface Pass {
  code: string;
  email: string;
  displayName: string;
}

const digest = (key: string) => createHash('sha256').update(key).digest('hex');

/** The Passes, and which browsers are signed in to them. */
export const openPasses = (folder: string | undefined) => {
  const { content, save } = openRecords(folder, 'passes', {
    passes: [] as Pass[],
    /** The code of the Pass by the digest of the browser's key. */
    browsers: {} as Record<string, string>,
  });
  const withCode = (code: string | undefined) => content.passes.find((pass) => pass.code === code);
  const withEmail = (email: string) => content.passes.find((pass) => pass.email === email);

  return {
    withEmail,

    add(player: Omit<Pass, 'code'>): Pass {
      const pass = { code: generatePlayerCode((code) => !!withCode(code)), ...player };
      content.passes.push(pass);
      save();
      return pass;
    },

    /** A Pass that was made on a host's computer. The one that an address has keeps it. */
    learn(pass: Pass) {
      if (withCode(pass.code) || withEmail(pass.email)) return;
      content.passes.push(pass);
      save();
    },

    /** Signs a browser in, and gives it the key by which it is known from then on. */
    signIn({ code }: Pass): string {
      const key = randomBytes(24).toString('base64url');
      content.browsers[digest(key)] = code;
      save();
      return key;
    },

    ofBrowser: (key: string) => withCode(content.browsers[digest(key)]),
  };
};

export type Passes = ReturnType<typeof openPasses>;
