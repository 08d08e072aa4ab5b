import assert from 'node:assert/strict';
import { rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { mock, test } from 'node:test';
import { testFolder } from '../../test/support/user-data.ts';

for (const level of ['log', 'warn'] as const) mock.method(console, level, () => {});

const keyFile = join(testFolder, 'secrets.key');
let runs = 0;
/** Each run of the application looks for the key once. */
const newRun = (): Promise<typeof import('./secrets.ts')> => import(`./secrets.ts?run=${++runs}`);

test('a secret is readable in the next run, and a key that is none keeps nobody from storing new ones', async () => {
  for (const spoilt of [Buffer.alloc(0), Buffer.from('half a key'), Buffer.alloc(33)]) {
    writeFileSync(keyFile, spoilt);
    const stored = (await newRun()).encryptString('sixteen songs');
    assert.equal((await newRun()).decryptString(stored), 'sixteen songs');
    rmSync(keyFile);
    writeFileSync(keyFile, Buffer.alloc(32, 1));
    assert.equal((await newRun()).decryptString(stored), null, 'it came from elsewhere');
  }
});
