/*
 * Exercises the font code against real files: copies of the bundled Arimo faces are laid out under
 * one temporary folder, and the folder walk, the fingerprint, the scan and the child processes are
 * pointed at it. That folder is shared state, emptied before each test, so a test sees just what
 * it installed itself. Path and advice tests need no files, and the failure tests swap the font
 * process for small scripts.
 */
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { copyFileSync, mkdirSync, mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { after, beforeEach, describe, test } from 'node:test';
import { installAdvice, orderFontFiles } from './font-advice.ts';
import { FONTS_DIR } from './font-files.ts';
import { fontFilesIn, fontFoldersSignature, systemFontDirs } from './font-folders.ts';
import { askChild, listInChild, StartFailed, scanInChild } from './font-process.ts';
import { findUncoveredChars } from './font-scan.ts';

const root = mkdtempSync(join(tmpdir(), 'tavelo-fonts-'));
after(() => rmSync(root, { recursive: true }));

const install = (path: string, from = 'Arimo-Regular.ttf') => {
  mkdirSync(dirname(join(root, path)), { recursive: true });
  copyFileSync(join(FONTS_DIR, from), join(root, path));
};

// The folder has to exist again after the removal: the nested setup writes damaged.ttf straight
// into it, and the final clean-up fails on a missing path.
beforeEach(() => {
  rmSync(root, { recursive: true });
  mkdirSync(root);
});

test('fonts count five folders down, and on macOS only where they are installed', async () => {
  // The root is depth 0, so folder 5 is the last one read and folder 6 is not entered. Copies of
  // one font do for all names, because the walk looks at names alone.
  const counted = ['a.TTF', '1/2/3/4/5/deep.otf', 'AssetsV2/com_apple_MobileAsset_Font7/x.ttf'];
  const passedOver = [
    '1/2/3/4/5/6/deeper.ttf',
    'AssetsV2/com_apple_Other/x.ttf',
    'PreinstalledAssetsV2/com_apple_MobileAsset_Font7/x.ttf',
    'LastResort.otf',
    'readme.txt',
  ];
  for (const path of [...counted, ...passedOver]) install(path);
  // Both sides are sorted, as the order in which a folder lists its entries is not part of the
  // promise.
  assert.deepEqual((await fontFilesIn(root)).sort(), counted.map((path) => join(root, path)).sort());
});

test('installing a font anywhere changes the fingerprint', async () => {
  install('a/b/c/x.ttf');
  const before = await fontFoldersSignature([root, '/no/such/folder']);
  assert.match(before, /^[\da-f]{32}$/);
  assert.equal(await fontFoldersSignature([root, '/no/such/folder']), before);
  // Setting the folder's time stands in for an installation and does not depend on the clock. The
  // folder lies three levels down and its parents keep their times, so this passes only if nested
  // folders count.
  utimesSync(join(root, 'a/b/c'), 1, 1);
  assert.notEqual(await fontFoldersSignature([root, '/no/such/folder']), before);
});

test('each system has its font folders', () => {
  // WINDIR is left out, so SystemRoot decides. The separators are evened out below because join
  // uses those of the system running the test.
  const windows = systemFontDirs('win32', { SystemRoot: 'D:\\Win', LOCALAPPDATA: 'L' }, '');
  assert.deepEqual(
    windows.map((folder) => folder.replaceAll('\\', '/')),
    ['D:/Win/Fonts', 'L/Microsoft/Windows/Fonts'],
  );
  assert.equal(systemFontDirs('darwin', {}, '/me')[2], '/me/Library/Fonts');
  assert.deepEqual(systemFontDirs('linux', {}, '/me').slice(2), ['/me/.fonts', '/me/.local/share/fonts']);
});

test('the likely fonts for the characters are read first', () => {
  const files = ['/f/Z.ttf', '/f/NotoSansThai.ttf', '/f/Apple Color Emoji.ttc', '/f/LeelawUI.ttf', '/f/A.ttf'];
  // Thai comes first in the text, so its three hints rank 0 to 2 and the emoji hints follow from
  // 3: LeelawUI gets 0, NotoSansThai 2, Apple Color Emoji 4. Z and A match nothing, share rank 8
  // and keep their given order.
  const order = ['LeelawUI.ttf', 'NotoSansThai.ttf', 'Apple Color Emoji.ttc', 'Z.ttf', 'A.ttf'];
  assert.deepEqual(
    orderFontFiles(files, 'ก😀').map((file) => file.slice(3)),
    order,
  );
});

test('advice names one font for each script', () => {
  // Hiragana and katakana share the name Japanese and so one line; Ω belongs to no listed script
  // and falls to the last resort.
  assert.deepEqual(installAdvice('กあア漢😀Ω'), [
    'Thai: install Noto Sans Thai',
    'Japanese: install Noto Sans JP',
    'Chinese / Japanese (kanji): install Noto Sans SC (Chinese) or Noto Sans JP (Japanese)',
    'Emoji: install Noto Color Emoji',
    'Other symbols: install a font that includes them',
  ]);
});

describe('reading the installed fonts', () => {
  beforeEach(() => {
    writeFileSync(join(root, 'damaged.ttf'), 'no font at all');
    install('good/Regular.ttf');
    install('good/Bold.ttf', 'Arimo-Bold.ttf');
  });

  test('a damaged file changes nothing', async () => {
    assert.deepEqual(await findUncoveredChars('aЖ漢', [root]), new Set('漢'));
    // With no characters to look for, the answer comes before any folder is read.
    assert.deepEqual(await findUncoveredChars('', ['/no/such/folder']), new Set());
  });

  test('it runs in a process of its own', async () => {
    assert.deepEqual(await scanInChild([...'aЖ漢'], [root]), new Set('漢'));
    // Regular and Bold are two files of one family, which is listed once.
    assert.deepEqual(await listInChild([root]), ['Arimo']);
  });
});

describe('a font process that fails', () => {
  // The ipc entry gives the script the channel over which askChild sends its request and hears the
  // reply.
  const run = (script: string) => () =>
    spawn(process.execPath, ['-e', script], { stdio: ['ignore', 'ignore', 'ignore', 'ipc'] });
  const ask = (start: Parameters<typeof askChild>[2], limitMs = 60_000) =>
    askChild({ op: 'list', dirs: [] }, limitMs, start);

  // Listening for messages keeps the silent script alive, so the limit has to end it; 600 ms is
  // rounded to 1 s in the message.
  const failures: [what: string, start: Parameters<typeof askChild>[2], message: RegExp, limit?: number][] = [
    ['dies', run('process.exit(3)'), /^the font check stopped \(exit 3\)$/],
    ['refuses', run("process.send({ ok: false, error: 'no' })"), /^no$/],
    ['stays silent', run('process.on("message", () => {})'), /^the font check did not finish within 1 s$/, 600],
  ];
  for (const [what, start, message, limit] of failures) {
    test(`${what}: the check did not run`, async () => {
      await assert.rejects(ask(start, limit), (error: Error) => {
        assert.match(error.message, message);
        // These processes did start, so the caller must not take the failure as leave to repeat
        // the work in the core.
        assert.ok(!(error instanceof StartFailed));
        return true;
      });
    });
  }

  // A missing program reports an error without ever having spawned, while the second start throws
  // at once; both must end as StartFailed.
  test('never starts: told apart, so that the core can do the work', async () => {
    await assert.rejects(
      ask(() => spawn('/no/such/program')),
      StartFailed,
    );
    const broken = () => {
      throw new Error('no room');
    };
    await assert.rejects(ask(broken), StartFailed);
  });
});
