/*
 * Runs the real remote against a port that is first taken and then freed, and checks what the host
 * reads and whether the page is served. The tests build on each other: the first leaves the remote
 * running, and the second stops that run, starts another and stops it at the end.
 */
import '../../test/support/windows.ts';

import assert from 'node:assert/strict';
import { once } from 'node:events';
import { type AddressInfo, connect, createServer } from 'node:net';
import { test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { until } from '../../test/support/until.ts';
import { inPage } from '../../test/support/windows.ts';
import { takeMessage } from '../shell/channels.ts';
import type { AppWindow } from '../shell/index.ts';
import { createMainWindow, mainWindow } from '../windows/index.ts';
import { registerRemote } from './index.ts';

openTestDatabase();
/**
 * Port 0 lets the system pick a free one. This server keeps it, so the first start meets
 * EADDRINUSE.
 */
const program = createServer().listen(0, '0.0.0.0');
await once(program, 'listening');
const { port } = program.address() as AddressInfo;
registerRemote(port);
await createMainWindow();
const window = mainWindow() as AppWindow;
await once(window, 'loaded');

const press = (channel: 'start-remote-control' | 'stop-remote-control') => takeMessage(channel, { window }, []);
const serves = () => fetch(`http://127.0.0.1:${port}`).then(({ ok }) => ok);

test('another program on the port is told to the host, and the next start works', async () => {
  await press('start-remote-control');
  const box = () => inPage(window, `document.querySelector('dialog[role=alertdialog]')?.textContent`);
  const text = String(await until(box, 'the message'));
  assert.match(text, new RegExp(`Another program on this computer uses port ${port}.* Close that program`));
  program.close();
  await press('start-remote-control');
  assert.equal(await serves(), true);
});

test('a stop frees the port, whoever is still connected', async () => {
  // A bare connection that never sends anything. The stop has to destroy it, or closing the server
  // would wait for it.
  const sleeper = connect(port, '127.0.0.1');
  await once(sleeper, 'connect');
  await press('stop-remote-control');
  await assert.rejects(serves);
  await press('start-remote-control');
  assert.equal(await serves(), true);
  await press('stop-remote-control');
});
