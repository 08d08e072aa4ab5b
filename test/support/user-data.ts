/** Gives this test file a user-data folder of its own. Loads before anything of `main/`, which reads the folder once. */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

export const testFolder = mkdtempSync(join(tmpdir(), 'tavelo-bingo-test-'));
process.env.TAVELO_BINGO_USER_DATA = testFolder;
// One for the whole computer otherwise, and tests run side by side.
process.env.TAVELO_BINGO_CLAIM_PORT = '0';
process.on('exit', () => rmSync(testFolder, { recursive: true, force: true, maxRetries: 10, retryDelay: 50 }));
