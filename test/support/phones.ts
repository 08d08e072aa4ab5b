/** A night for the page on phones: a relay, a host that the test plays, and browsers of a phone's size. */
import { after } from 'node:test';
import { type Browser, type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import type { HostEvents } from '../../lib/common/phone-game/protocol.ts';
import { GAME_OVER_EVENT, type PhoneNamespace } from '../../lib/common/relay/phones.ts';
import { createRelayHost, type RelayHostOptions } from '../../lib/vendor/relay-host/index.ts';
import { findBrowser } from '../../main/shell/browser/find.ts';
import { startRelay } from '../../sandbox/relay/index.ts';
import { type HostOptions, runPhoneHost } from './phone-host.ts';
import { PATIENCE, until } from './until.ts';

/** What the relay knows of a business. */
const ACCOUNT = { account: 'the-host', machine: 'laptop' };

type Closes = () => unknown;
const closeAfterwards: Closes[] = [];
after(async () => {
  for (const close of closeAfterwards.reverse()) await close();
});

export const openRelay = async (options?: Parameters<typeof startRelay>[0]) => {
  const relay = await startRelay(options);
  closeAfterwards.push(() => relay.close());
  return relay;
};

type Relay = Awaited<ReturnType<typeof openRelay>>;

/** Opens a game on the relay, hosted by the test. */
export const hostGame = async (relay: Relay, options: HostOptions & Pick<RelayHostOptions, 'onHttp'>) => {
  const getTicket = () => relay.issueTicket(ACCOUNT);
  const connection = createRelayHost({ url: relay.url, getTicket, onHttp: options.onHttp });
  closeAfterwards.push(() => connection.close());
  const { code } = await connection.open({ passesEnabled: options.settings?.passesEnabled, endEvent: GAME_OVER_EVENT });
  const host = runPhoneHost(connection.ns as unknown as PhoneNamespace<HostEvents>, code, options);
  const end = () => connection.end(GAME_OVER_EVENT.event, ...GAME_OVER_EVENT.args);
  return Object.assign(host, { code, url: `${relay.url}/digital?code=${code}`, connection, end });
};

let browser: Promise<Browser> | null = null;

const startBrowser = async () => {
  const started = await chromium.launch({ executablePath: findBrowser() ?? undefined });
  closeAfterwards.push(() => started.close());
  return started;
};

/** A phone with a store of its own. An error in its page fails the test that asks for them. */
export const takePhone = async (options: BrowserContextOptions = {}) => {
  browser ??= startBrowser();
  const phone = await (await browser).newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    ...options,
  });
  phone.setDefaultTimeout(PATIENCE);
  const errors: string[] = [];
  phone.on('weberror', (error) => errors.push(String(error.error())));
  return Object.assign(phone, { errors });
};

export const join = async (page: Page, name = 'Ann') => {
  await page.fill('#name', name);
  await page.click('#join');
  await page.waitForSelector('.square');
};

export const squareOf = (page: Page, songId: string) => page.locator(`[data-song-id="${songId}"]`);

/** Reads a notice and takes it down, which its button does not let happen in the first moment. */
export const dismiss = async (page: Page, text: string) => {
  const notice = page.getByRole('alertdialog', { name: text });
  await notice.waitFor();
  await until(async () => {
    await page.getByRole('button', { name: 'OK' }).click();
    return (await notice.count()) === 0;
  }, 'the notice to go');
};
