/** WebKit, the engine of every browser on an iPhone, driven over WebDriver on a screen that nobody sees. */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { createServer } from 'node:net';
import { delimiter, join } from 'node:path';
import { until } from './until.ts';

const PROGRAMS = ['WebKitWebDriver', 'Xvfb'];
const missing = PROGRAMS.filter(
  (program) => !process.env.PATH?.split(delimiter).some((folder) => existsSync(join(folder, program))),
);

/** Why there is no WebKit here, for the test's report; false when there is one. */
export const noWebKit = missing.length > 0 && `not installed here: ${missing.join(', ')}`;

const freePort = async (): Promise<number> => {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  return port;
};

const startScreen = async (): Promise<{ screen: ChildProcess; display: string }> => {
  const parameters = ['-displayfd', '3', '-screen', '0', '800x1000x24', '-nolisten', 'tcp'];
  const screen = spawn('Xvfb', parameters, { stdio: ['ignore', 'ignore', 'ignore', 'pipe'] });
  const [display] = await once(screen.stdio[3] as NodeJS.ReadableStream, 'data');
  return { screen, display: `:${String(display).trim()}` };
};

/** The name by which WebDriver hands out elements. */
const ELEMENT = 'element-6066-11e4-a52e-4f735466cecf';

export const openWebKit = async () => {
  const { screen, display } = await startScreen();
  const port = await freePort();
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], {
    stdio: 'ignore',
    env: { ...process.env, DISPLAY: display },
  });

  const ask = async (method: 'GET' | 'POST' | 'DELETE', path: string, body?: object): Promise<unknown> => {
    const address = `http://127.0.0.1:${port}${path}`;
    const answer = await fetch(address, { method, body: body && JSON.stringify(body) });
    const { value } = (await answer.json()) as { value: { message?: string } };
    if (!answer.ok) throw new Error(`WebKit: ${value.message}`);
    return value;
  };
  await until(() => ask('GET', '/status').catch(() => undefined), 'the WebKit driver');
  const { sessionId } = (await ask('POST', '/session', { capabilities: {} })) as { sessionId: string };
  const session = `/session/${sessionId}`;
  await ask('POST', `${session}/window/rect`, { width: 390, height: 844 });

  /** Does something with an element that the selector finds, once the page has one that it can be done with. */
  const use = (selector: string, method: 'GET' | 'POST', what: string, body?: object) =>
    until(async () => {
      try {
        const using = { using: 'css selector', value: selector };
        const found = (await ask('POST', `${session}/element`, using)) as Record<string, string>;
        return { answer: await ask(method, `${session}/element/${found[ELEMENT]}/${what}`, body) };
      } catch {
        // It is hidden still, or has just gone.
      }
    }, selector);

  return {
    open: (url: string) => ask('POST', `${session}/url`, { url }),
    click: (selector: string) => use(selector, 'POST', 'click', {}),
    type: (selector: string, text: string) => use(selector, 'POST', 'value', { text }),
    /** Waits for a text. */
    read: (selector: string) => until(async () => (await use(selector, 'GET', 'text')).answer, `a text in ${selector}`),
    run: (script: string) => ask('POST', `${session}/execute/sync`, { script, args: [] }),
    screenshot: async () => Buffer.from(String(await ask('GET', `${session}/screenshot`)), 'base64'),
    async close() {
      await ask('DELETE', session).catch(() => {});
      driver.kill();
      screen.kill();
    },
  };
};
