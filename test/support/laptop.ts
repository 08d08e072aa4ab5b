/** A laptop for the page on the host's phone, which the test plays: it lets everybody in with the PIN 4711. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { after } from 'node:test';
import type { RemoteCommand } from '../../lib/common/remote/commands.ts';
import type { FromLaptop } from '../../lib/common/remote/protocol.ts';
import type { RemoteCall, RemoteCheck, RemoteSnapshot } from '../../lib/common/remote/snapshot.ts';
import type { RemoteStatus } from '../../lib/common/remote/status.ts';
import { openRemoteServer } from '../../main/remote/server.ts';
import { until } from './until.ts';

const PIN = '4711';
/**
 * Reads the built page, so `dist/remote-page` has to exist before a laptop is opened; otherwise
 * this throws.
 */
const pageFile = (name: string) => readFileSync(join(import.meta.dirname, '../../dist/remote-page', name), 'utf8');

/**
 * The base for `plays`, which lays its changes over this constant each time. Changes do not add
 * up: a second call without `queueCount` shows 12 again.
 */
const PLAYING: RemoteStatus = {
  isPlaying: true,
  isGameStarted: true,
  currentSong: 'Dolly Parton - Jolene',
  nextSong: 'ABBA - Waterloo',
  durationDisplay: '1:05',
  playlistName: 'Party',
  queueCount: 12,
  playedCount: 3,
};

/**
 * The base for `shows`, used in the same way: whatever a call leaves out goes back to this quiet
 * state.
 */
const QUIET: RemoteSnapshot = { calls: [], check: null, sounds: [], gameLive: true, clearOffered: false };

/**
 * The id doubles as the player's name. A test that changes `cardNumber` has to change `verdict`
 * with it, since both say 4 independently of each other.
 */
export const call = (callId: string, changes: Partial<RemoteCall> = {}): RemoteCall => ({
  callId,
  playerName: callId,
  cardNumber: 4,
  issuedCards: [4, 9],
  timeCalled: '',
  verdict: [{ cardNumber: 4, isWin: false }],
  pending: false,
  ...changes,
});

export const check = (changes: Partial<RemoteCheck> = {}): RemoteCheck => ({
  kind: 'digital',
  busy: false,
  pending: false,
  isWin: false,
  playerName: 'Ann',
  cardNumber: 4,
  cards: [],
  unseen: false,
  error: null,
  ...changes,
});

export const openLaptop = async () => {
  const commands: RemoteCommand[] = [];
  const signIns: unknown[] = [];
  let silent = false;
  const lost: RemoteCommand[] = [];
  // Port 0 lets the system pick a free one, so test files can run side by side; the address below
  // uses the port that was really opened.
  const { io, port, close } = await openRemoteServer(0, {
    page: pageFile('remote.html'),
    script: pageFile('remote.js'),
  });
  after(close);
  io.on('connection', (phone) => {
    phone.on('authenticate', (signIn) => {
      signIns.push(signIn);
      // The pass given out at the first success is enough later, so a phone that connects again
      // can sign in without the PIN.
      const known = signIn.pin === PIN || signIn.pass === 'a pass';
      phone.emit(
        'auth-result',
        known ? { success: true, pass: 'a pass' } : { success: false, locked: false, closed: false },
      );
      if (known) phone.emit('status', PLAYING);
    });
    phone.on('command', (command, heard) => {
      // While silent, a press is neither listed in `commands` nor confirmed through `heard`, so to
      // the phone it looks undelivered.
      if (silent) return lost.push(command);
      commands.push(command);
      heard?.();
    });
  });
  return {
    url: `http://localhost:${port}/`,
    commands,
    signIns,
    // Goes to every connected phone, whether or not it has signed in.
    tell: <Event extends keyof FromLaptop>(event: Event, ...news: Parameters<FromLaptop[Event]>) =>
      io.emit(event, ...news),
    plays: (changes: Partial<RemoteStatus>) => io.emit('status', { ...PLAYING, ...changes }),
    shows: (changes: Partial<RemoteSnapshot>) => io.emit('bingo', { ...QUIET, ...changes }),
    /** The next press is lost on its way, and the connection with it. */
    loseNextPress: async () => {
      // Takes effect as soon as the function is called, but the promise settles only after a
      // press. So call it, press, and then await it; awaiting it first would wait for a press that
      // cannot come.
      silent = true;
      await until(() => lost.length, 'a press to lose');
      // Listening resumes before the connections are cut, so that a press repeated after
      // reconnecting is recorded and confirmed.
      silent = false;
      // Closes the transport beneath the socket, which Socket.IO's client takes for a broken
      // connection and by default tries to restore. After `hangUp`, a disconnect by the server, it
      // does not reconnect by itself.
      for (const phone of io.sockets.sockets.values()) phone.conn.close();
    },
    /** Hangs up, as after too many wrong PINs. */
    hangUp: () => io.disconnectSockets(true),
  };
};
