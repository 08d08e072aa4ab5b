// The page on players' phones, on a slow phone with a slow connection. How soon its join form takes a press: against a bare form
// that loads the Socket.IO client alone. What all else that it loads weighs. How soon a card shows the mark of a song: against a
// change of colour of all its squares.

import { cpSync, writeFileSync } from 'node:fs';
import { join as joinPath } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import type { CDPSession, Page } from 'playwright-core';
import { phoneCard } from '../test/support/phone-deck.ts';
import { hostGame, join, openRelay, takePhone } from '../test/support/phones.ts';
import { median } from '../test/support/timing.ts';
import { until } from '../test/support/until.ts';
import { testFolder } from '../test/support/user-data.ts';

const PRESS_LIMIT = 1.7;
const BYTES_LIMIT = 50_000;
const MARK_LIMIT = 3;
const LOADS = 15;
const GAMES = 2;

const SLOWER_CPU = 6;
const SLOW_CONNECTION = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 200_000 };
/** A phone comes to rest before it is timed again. */
const REST_MS = 300;

/** Answers a press in the way of the page, with a notice of what is missing. */
const BARE_FORM = `<!doctype html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1.0">
<script src="/socket.io/socket.io.min.js" defer></script>
<form><input placeholder="Game Code"><input placeholder="Your Name"><button>Join</button></form>
<script>
  addEventListener('DOMContentLoaded', () => document.forms[0].addEventListener('submit', (event) => {
    event.preventDefault();
    const notice = document.createElement('p');
    notice.setAttribute('role', 'alertdialog');
    notice.textContent = 'Please enter your name';
    document.body.append(notice);
  }));
</script>`;

/** Presses Join from the first moment on, until the page answers. */
const PRESS = `{
  const pressing = setInterval(() => {
    document.forms[0]?.dispatchEvent(new Event('submit', { cancelable: true }));
    if (!document.querySelector('[role="alertdialog"]')) return;
    clearInterval(pressing);
    globalThis.answeredAt = performance.now();
  }, 5);
}`;

/** Times a song from its arrival to the frame that shows its mark, and a change of colour to the frame that shows that. */
const WATCH_SQUARES = `{
  const painted = () => new Promise((done) => requestAnimationFrame(() => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => done(performance.now());
    port2.postMessage(null);
  }));
  const nextMark = () => new Promise((done) => {
    const observer = new MutationObserver(() => {
      observer.disconnect();
      done();
    });
    observer.observe(document, { subtree: true, attributeFilter: ['data-marked'] });
  });
  globalThis.WebSocket = class extends WebSocket {
    constructor(...values) {
      super(...values);
      this.addEventListener('message', ({ data }) => {
        if (!String(data).includes('"song-played"')) return;
        const begun = performance.now();
        nextMark().then(painted).then((now) => { globalThis.markedIn = now - begun; });
      });
    }
  };
  globalThis.recolour = (colour) => new Promise((done) => setTimeout(() => {
    const begun = performance.now();
    for (const square of document.querySelectorAll('.square')) square.style.backgroundColor = colour;
    painted().then((now) => done(now - begun));
  }));
}`;

const openSlowPhone = async (script: string) => {
  const phone = await takePhone({ viewport: { width: 360, height: 740 } });
  await phone.addInitScript(script);
  const page = await phone.newPage();
  const tools = await phone.newCDPSession(page);
  await tools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER_CPU });
  await tools.send('Network.enable');
  await tools.send('Network.emulateNetworkConditions', SLOW_CONNECTION);
  return { phone, page, tools };
};

const timePress = async (url: string) => {
  const { phone, page } = await openSlowPhone(PRESS);
  await page.goto(url, { waitUntil: 'commit' });
  const time = await until(() => page.evaluate<number | undefined>('globalThis.answeredAt'), 'an answer to the press');
  await phone.close();
  return time;
};

/** Bytes on the wire by address, headers and all, without the Socket.IO client and what it says. */
const weighLoads = (tools: CDPSession) => {
  const paths = new Map<string, string>();
  const bytes = new Map<string, number>();
  tools.on('Network.requestWillBeSent', ({ requestId, request }) => {
    paths.set(requestId, new URL(request.url).pathname);
  });
  tools.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    const path = paths.get(requestId) ?? '';
    if (!path.startsWith('/socket.io/')) bytes.set(path, (bytes.get(path) ?? 0) + encodedDataLength);
  });
  return bytes;
};

const report = (what: string, ratio: number, limit: number, figures: string) => {
  console.log(`${what}: ${ratio.toFixed(2)} (${limit}); ${figures}`);
  if (!(ratio <= limit)) process.exitCode = 1;
};
const compare = (what: string, limit: number, ours: number[], yardstick: string, theirs: number[]) =>
  report(
    what,
    median(ours) / median(theirs),
    limit,
    `${median(ours).toFixed(0)} ms, ${yardstick} ${median(theirs).toFixed(0)} ms`,
  );

const pages = joinPath(testFolder, 'pages');
cpSync(joinPath(import.meta.dirname, '../dist/public'), pages, { recursive: true });
writeFileSync(joinPath(pages, 'bare-form.html'), BARE_FORM);
const relay = await openRelay({ pages });
const card = phoneCard(1, { size: 5 });
/** Column by column: the last ones complete a row each. */
const songs = card.grid.flatMap((_, column) => card.grid.flatMap((row) => row[column]?.id ?? []));
const hostNight = () => hostGame(relay, { deck: [card], settings: { maxCardsPerPlayer: 1 } });

const presses: number[] = [];
const barePresses: number[] = [];
const { url } = await hostNight();
for (let load = 0; load < LOADS; load += 1) {
  presses.push(await timePress(url));
  barePresses.push(await timePress(`${relay.url}/bare-form`));
}

compare('join form to its first press', PRESS_LIMIT, presses, 'a bare form', barePresses);

const marks: number[] = [];
const recolourings: number[] = [];
const weights: number[] = [];

const timeMark = async (page: Page) => {
  const time = await until(() => page.evaluate<number | undefined>('globalThis.markedIn'), 'the mark of a song');
  await page.evaluate('globalThis.markedIn = undefined');
  return time;
};

for (let game = 0; game < GAMES; game += 1) {
  const host = await hostNight();
  const { phone, page, tools } = await openSlowPhone(WATCH_SQUARES);
  const bytes = weighLoads(tools);
  await page.goto(host.url);
  await join(page);
  const isOnWebSocket = () =>
    [...(relay.games.get(host.code)?.phones.sockets.values() ?? [])].some(
      ({ conn }) => conn.transport.name === 'websocket',
    );
  await until(isOnWebSocket, 'the connection to settle');
  for (const [turn, song] of songs.entries()) {
    await delay(REST_MS);
    recolourings.push(await page.evaluate<number>(`recolour('rgb(255, 255, ${turn})')`));
    await delay(REST_MS);
    host.play(song);
    marks.push(await timeMark(page));
    // With the first row the phone has won, and plays its sound.
    if (await page.locator('.winning').count()) break;
  }
  await until(() => bytes.get('/win-sound.mp3'), 'the sound of a win');
  weights.push([...bytes.values()].reduce((sum, size) => sum + size));
  await phone.close();
}

report('weight of the page', median(weights) / BYTES_LIMIT, 1, `${median(weights)} bytes of ${BYTES_LIMIT}`);
compare('mark of a song', MARK_LIMIT, marks, 'a change of colour', recolourings);
process.exit();
