/*
 * Runs `writeCheckedPdf` against a real temporary folder that already holds an older export. Each
 * test swaps in only the callbacks it cares about, then looks at the outcome, the questions asked
 * and what is left on disk. Unless a test passes its own `findMissing`, the check runs in the real
 * worker.
 */
import assert from 'node:assert/strict';
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, test } from 'node:test';
import { WriteFailed, writeCheckedPdf } from './pdf-export.ts';

let folder = '';
let path = '';
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'tavelo-pdf-'));
  path = join(folder, 'Party.pdf');
  writeFileSync(path, 'the old export');
});
afterEach(() => rmSync(folder, { recursive: true }));

const items = [{ label: 'Song', text: 'AB漢', font: 'Helvetica' }];
/**
 * The map names only U+0041, so of 'AB漢' the check finds A and reports B and 漢.
 */
const bytes = Buffer.from('stream\nbegincmap beginbfchar <01> <0041> endbfchar\nendstream');
const write = (change: Partial<Parameters<typeof writeCheckedPdf>[0]>, asked: unknown[] = []) =>
  writeCheckedPdf({
    print: async () => ({ bytes, overflow: ['Long song'] }),
    items,
    path,
    // `push` returns the new length, which is at least 1, so noting the question also answers yes.
    confirmMissing: async (missing) => !!asked.push(missing),
    confirmOverflow: async (songs) => !!asked.push(songs),
    ...change,
  });

test('the host is asked about lost characters, then about long songs, and the file is replaced', async () => {
  const asked: unknown[] = [];
  assert.equal(await write({}, asked), 'written');
  assert.deepEqual(asked, [[{ label: 'Song', chars: ['B', '漢'] }], ['Long song']]);
  assert.deepEqual(readFileSync(path), bytes);
  // The folder holds one file again, so no unfinished copy is left beside the export.
  assert.deepEqual(readdirSync(folder), ['Party.pdf']);
});

test('what the host accepted before is not asked again', async () => {
  const asked: unknown[] = [];
  const print = async () => ({ bytes });
  // Both missing characters were accepted and this print reports no overflow, so neither question
  // is due.
  assert.equal(await write({ print, acceptedChars: new Set('B漢') }, asked), 'written');
  assert.deepEqual(asked, []);
});

test('an existing file survives every cancel and every failure', async () => {
  const cancels: (keyof Parameters<typeof writeCheckedPdf>[0])[] = ['confirmMissing', 'confirmOverflow'];
  // With `confirmOverflow` refusing, the default `confirmMissing` agrees first, so the second
  // question is really reached.
  for (const question of cancels) assert.equal(await write({ [question]: async () => false }), 'cancelled');
  const broken = new Error('the print window was closed');
  await assert.rejects(write({ print: () => Promise.reject(broken) }), broken);
  assert.equal(readFileSync(path, 'utf8'), 'the old export');

  // A folder with something in it stands at the path, so the bytes are made but replacing fails,
  // which must surface as `WriteFailed`.
  const busy = join(folder, 'busy.pdf');
  mkdirSync(join(busy, 'inside'), { recursive: true });
  await assert.rejects(write({ path: busy }), WriteFailed);
  assert.deepEqual(readdirSync(folder).sort(), ['Party.pdf', 'busy.pdf']);
});

test('a check that cannot run stops nothing', async () => {
  const told: unknown[] = [];
  const failure = new Error('unreadable');
  const findMissing = () => Promise.reject(failure);
  // The failure goes to `onCheckError`, the list of missing characters stays empty, and the write
  // goes on.
  assert.equal(await write({ findMissing, onCheckError: (error) => told.push(error) }), 'written');
  assert.deepEqual(told, [failure]);
});
