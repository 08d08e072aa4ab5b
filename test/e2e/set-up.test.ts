/*
 * Copies the checkout to a temporary folder and runs its set-up script there in separate Node
 * processes. The steps depend on each other: three builds at once, then a run with nothing to do,
 * then one after a changed source.
 */
import assert from 'node:assert/strict';
import { execFile } from 'node:child_process';
import { appendFileSync, cpSync, existsSync, mkdtempSync, readdirSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { promisify } from 'node:util';

const checkout = join(import.meta.dirname, '../..');
/**
 * Without `dist` the copy has no pages, so the first runs have to build them.
 */
const LEFT_OUT = new Set(['.git', 'dist', 'node_modules', 'test']);

test('starts at once on a checkout with old pages leave whole ones, and whatever a page is built from counts', async (context) => {
  const copy = mkdtempSync(join(tmpdir(), 'tavelo-bingo-checkout-'));
  // Removing the copy takes the link to `node_modules` away, not the folder it points to.
  context.after(() => rmSync(copy, { recursive: true }));
  for (const name of readdirSync(checkout)) {
    if (!LEFT_OUT.has(name) && !name.startsWith('.dist-'))
      cpSync(join(checkout, name), join(copy, name), { recursive: true });
  }
  symlinkSync(join(checkout, 'node_modules'), join(copy, 'node_modules'));

  const setUp = async () => {
    // `JSON.stringify` quotes the path, so backslashes or quotes in it don't break the script.
    const script = `import(${JSON.stringify(join(copy, 'scripts/setup.mjs'))}).then(({ setUp }) => setUp())`;
    return (await promisify(execFile)(process.execPath, ['-e', script])).stdout.includes('Building the pages');
  };
  // All three must report a build, so none may skip it because another is at work.
  assert.deepEqual(await Promise.all([setUp(), setUp(), setUp()]), [true, true, true]);
  for (const page of ['index.html', 'game-broadcast/index.html', 'public/digital.html', 'public/claim/round.html.br']) {
    assert.ok(existsSync(join(copy, 'dist', page)), page);
  }
  // No temporary output folder may remain, whichever run finished last.
  assert.deepEqual(
    readdirSync(copy).filter((name) => name.startsWith('.dist-')),
    [],
  );

  assert.equal(await setUp(), false);
  // A single line break in a font's stylesheet has to be enough to build again, while the run
  // before it, with nothing changed, built nothing.
  appendFileSync(join(copy, 'assets/fonts/plain-zero.css'), '\n');
  assert.equal(await setUp(), true);
});
