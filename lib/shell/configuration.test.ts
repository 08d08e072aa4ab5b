/*
 * Checks how configuration is put together: lines are parsed into values, files are merged in the
 * order of their paths, and each key is then resolved against its built-in value. The file test
 * works on real files in a temporary folder that is removed afterwards.
 */
import assert from 'node:assert/strict';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { envFilePaths, loadEnvConfig, parseEnvFile, resolveKeys } from './configuration.ts';

test('an env file is read line by line', () => {
  // trim() also takes off the byte order mark and the carriage return. Quotes go only as a
  // matching pair, except that a lone quote mark becomes empty text. An "export" stays part of the
  // key, and the later of two equal keys wins.
  const cases: [line: string, key: string, value: string | undefined][] = [
    ['KEY=value', 'KEY', 'value'],
    ['\uFEFF  KEY =  value  \r', 'KEY', 'value'],
    ['KEY="two words"', 'KEY', 'two words'],
    [`KEY='two words'`, 'KEY', 'two words'],
    [`KEY="half`, 'KEY', '"half'],
    [`KEY="mixed'`, 'KEY', `"mixed'`],
    ['KEY="', 'KEY', ''],
    ['KEY=a=b # c', 'KEY', 'a=b # c'],
    ['# KEY=value', 'KEY', undefined],
    ['KEY', 'KEY', undefined],
    ['=value', '', 'value'],
    ['export KEY=value', 'export KEY', 'value'],
    ['KEY=old\nKEY=new', 'KEY', 'new'],
  ];
  for (const [line, key, value] of cases) assert.equal(parseEnvFile(`A=1\n${line}\n`)[key], value, line);
});

test('later env files win, and one that cannot be read costs nothing', (context) => {
  const root = mkdtempSync(join(tmpdir(), 'tavelo-bingo-configuration-'));
  context.after(() => rmSync(root, { recursive: true }));
  const folder = (name: string, files: Record<string, string> = {}) => {
    const path = join(root, name);
    mkdirSync(path);
    for (const [file, contents] of Object.entries(files)) writeFileSync(join(path, file), contents);
    return path;
  };
  const named = join(folder('named', { 'my.env': 'NAMED=1\nSERVER_URL=named' }), 'my.env');
  const working = folder('working', { '.env': 'SERVER_URL=working\nDOMAIN=working', '.env.production': 'DOMAIN=' });
  const data = folder('data', { '.env.production': 'PASS_URL=data' });
  // A folder by the name of an env file exists but cannot be read as one, which leads to the
  // single warning expected below.
  mkdirSync(join(data, '.env'));
  const warn = context.mock.method(console, 'warn', () => {});

  // The working folder comes back after the data folder, but counts at its first place.
  const paths = envFilePaths(named, [working, data, `${working}/`]);
  // The empty DOMAIN of .env.production replaces the one from .env, since merging copies empty
  // text like any other value.
  assert.deepEqual(loadEnvConfig(paths), { NAMED: '1', SERVER_URL: 'working', DOMAIN: '', PASS_URL: 'data' });
  assert.equal(warn.mock.callCount(), 1);
});

test('a key comes from the first source that gives it a value', () => {
  const builtIn = { SERVER_URL: 'built in', DOMAIN: 'built in', PASS_URL: '' };
  // Here empty text counts as no value: SERVER_URL passes over the first source, and DOMAIN falls
  // back to the built-in one. OTHER is dropped because only built-in keys are resolved.
  assert.deepEqual(resolveKeys(builtIn, [{ SERVER_URL: '' }, { SERVER_URL: 'file', DOMAIN: '', OTHER: 'x' }]), {
    SERVER_URL: 'file',
    DOMAIN: 'built in',
    PASS_URL: '',
  });
});
