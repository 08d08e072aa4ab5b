/*
 * Runs the archive writer, the export reader and the file replacer on real files in one temporary
 * folder that the tests share. Archives are written first, then some are altered byte by byte, so
 * that each way of failing is reached by reading an actual file.
 */
import assert from 'node:assert/strict';
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buffer } from 'node:stream/consumers';
import { after, test } from 'node:test';
import yazl from 'yazl';
import { replaceFile } from '../files/replace-file.ts';
import { readExport, writeArchive } from './archive.ts';

const folder = mkdtempSync(join(tmpdir(), 'tavelo-archive-'));
// Runs once after all tests, since later steps reuse files that earlier ones wrote.
after(() => rmSync(folder, { recursive: true, force: true }));
const at = (name: string) => join(folder, name);

test('an archive gives back the record it was written from, and so does its bare data file', async () => {
  const record = { title: 'Café 🎵', list: Array.from({ length: 50_000 }, (_, n) => n) };
  const size = await writeArchive(at('a.zip'), [
    { name: 'data.json', text: [JSON.stringify(record)] },
    { name: 'note.txt', text: ['for the host'] },
  ]);
  assert.equal(size, readFileSync(at('a.zip')).length);
  assert.deepEqual(await readExport(at('a.zip')), record);
  writeFileSync(at('data.json'), JSON.stringify(record));
  assert.deepEqual(await readExport(at('data.json')), record);
});

test('what is no archive of ours says why, and leaves nothing behind', async () => {
  await writeArchive(at('other.zip'), [{ name: 'folder/data.json', text: ['{}'] }]);
  await assert.rejects(readExport(at('other.zip')), /^Error: No data\.json found in ZIP$/);

  await writeArchive(at('climbing.zip'), [{ name: 'xx/data.json', text: ['{}'] }]);
  // Both strings have three characters and latin1 maps each byte to one character, so the offsets
  // inside the ZIP stay true and only the name changes.
  writeFileSync(at('climbing.zip'), readFileSync(at('climbing.zip'), 'latin1').replaceAll('xx/', '../'), 'latin1');
  await assert.rejects(readExport(at('climbing.zip')), /invalid relative path/);

  const loose = new yazl.ZipFile();
  loose.addBuffer(Buffer.from('{"songs":16}'), 'data.json', { compress: false });
  loose.end();
  // Stored without compression, the digits can be swapped in place. The result is still valid
  // JSON, so only the checksum gives it away.
  writeFileSync(at('spoilt.zip'), (await buffer(loose.outputStream)).toString('latin1').replace('16', '61'), 'latin1');
  await assert.rejects(readExport(at('spoilt.zip')), /^Error: This file is damaged\./);

  const whole = readFileSync(at('other.zip'));
  // The cut removes the closing record of the ZIP, which is at least 22 bytes long.
  writeFileSync(at('cut.zip'), whole.subarray(0, whole.length - 30));
  await assert.rejects(readExport(at('cut.zip')));
  await assert.rejects(readExport(at('OTHER.ZIP')), { code: 'ENOENT' });
});

test('a file is replaced whole or not at all', async () => {
  writeFileSync(at('good.zip'), 'the earlier export');
  const failing = replaceFile(at('good.zip'), async (unfinished) => {
    // Fails only after a first piece, when writing has already begun.
    const text = (function* () {
      yield 'half';
      throw new Error('the song list broke');
    })();
    await writeArchive(unfinished, [{ name: 'data.json', text }]);
  });
  await assert.rejects(failing, /the song list broke/);
  assert.equal(readFileSync(at('good.zip'), 'utf8'), 'the earlier export');
  assert.deepEqual(
    readdirSync(folder).filter((name) => name.endsWith('.part')),
    [],
  );
});
