/*
 * Checks which Host and Origin headers may reach the remote, against a set of hosts built once
 * from made-up network interfaces.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { remoteHosts, remoteRequestAllowed } from './remote-origin.ts';

const hosts = remoteHosts(
  {
    lo: [
      { address: '127.0.0.1', family: 'IPv4' },
      { address: '::1', family: 'IPv6' },
    ],
    wlan0: [
      { address: '192.168.1.20', family: 4 },
      { address: 'fe80::1', family: 6 },
    ],
    vm0: [{ address: '10.0.3.1', family: 'IPv4' }],
    gone: undefined,
  },
  4000,
);
const LAPTOP = '192.168.1.20:4000';

for (const { host, origin, allowed } of [
  { host: LAPTOP, allowed: true },
  { host: LAPTOP, origin: '', allowed: true },
  { host: LAPTOP, origin: `http://${LAPTOP}`, allowed: true },
  { host: '10.0.3.1:4000', allowed: true },
  { host: 'LOCALHOST:4000', origin: 'http://localhost:4000', allowed: true },
  { allowed: false },
  { host: 'localhost', allowed: false },
  { host: '192.168.1.20:4001', allowed: false },
  { host: '[::1]:4000', allowed: false },
  { host: 'bingo.example:4000', origin: 'http://bingo.example:4000', allowed: false },
  { host: LAPTOP, origin: `https://${LAPTOP}`, allowed: false },
  { host: LAPTOP, origin: 'http://localhost:4000', allowed: false },
  { host: LAPTOP, origin: 'http://192.168.1.20', allowed: false },
  { host: LAPTOP, origin: 'null', allowed: false },
]) {
  test(`host ${host}, origin ${origin}: ${allowed ? 'served' : 'refused'}`, () => {
    assert.equal(remoteRequestAllowed({ host, origin }, hosts), allowed);
  });
}
