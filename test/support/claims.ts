/** The claim pages' server as players' phones see it, behind whatever brings them there. */
import './desktop.ts';

import assert from 'node:assert/strict';
import { after } from 'node:test';
import { claimServerPort, closeClaims } from '../../main/claims/index.ts';
import { run } from '../../main/database/index.ts';
import { createPass } from '../../main/participation/index.ts';

after(closeClaims);

export const switchPasses = (on: boolean) => {
  run(
    'INSERT INTO general_settings (player_identity_enabled) SELECT 0 WHERE NOT EXISTS (SELECT 1 FROM general_settings)',
  );
  run('UPDATE general_settings SET player_identity_enabled = ?', on ? 1 : 0);
};

/** What a phone is answered: by a POST when it sends something. */
export const askClaims = async (path: string, sent?: object) => {
  const answer = await fetch(`http://127.0.0.1:${await claimServerPort()}${path}`, {
    ...(sent && { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(sent) }),
  });
  // biome-ignore lint/suspicious/noExplicitAny: each test knows what it asked for
  return { status: answer.status, ...((await answer.json()) as any) };
};

/** A player with a Pass, by its code. */
export const newPass = (name: string): string => {
  const created = createPass({ displayName: name, email: `${name}@example.com` });
  assert.ok(created.success && created.code);
  return created.code;
};
