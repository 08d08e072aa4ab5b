import { rmSync, statSync } from 'node:fs';
import { connect, createServer, type Server, type Socket } from 'node:net';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { setTimeout as delay } from 'node:timers/promises';
import { ownUserDataFolder, userDataFolder } from './paths.ts';

/** What a refused launch tells the running copy. */
export type LaunchNote = Record<string, unknown>;

/** Far more than a launch has to say. */
const LONGEST_NOTE = 4096;

/** A running copy that hears nobody for so long, 10 s, still is the one that runs. */
const MOST_ATTEMPTS = 200;

let lock: DatabaseSync | undefined;
let door: Server | undefined;
let taken: Promise<boolean> | undefined;
let answerLaunch: ((note: LaunchNote) => void) | undefined;
const early: LaunchNote[] = [];

/** SQLite locks a file alike on every system, and the system takes the lock back however its owner ends. */
const lockFolder = (): DatabaseSync | undefined => {
  const file = new DatabaseSync(join(userDataFolder, '.running'));
  try {
    // Without any journal SQLite would write at once, and on a full disk nobody would hear why nothing starts.
    file.exec('PRAGMA journal_mode = MEMORY; BEGIN EXCLUSIVE');
    return file;
  } catch (error) {
    file.close();
    if ((error as { errcode?: number }).errcode === 5) return;
    throw error;
  }
};

const DOOR = '.launches';

/**
 * Does something with the socket on which the running copy hears of launches. It lies in the user-data folder, which only its
 * owner reaches, and goes by its bare name there: a whole path may be longer than a socket's address can be.
 */
const atDoor = <Result>(work: (address: string) => Result): Result => {
  if (process.platform === 'win32') {
    // By its place on the disk, a folder is the same under every path that leads to it.
    const { dev, ino } = statSync(userDataFolder, { bigint: true });
    return work(`\\\\.\\pipe\\tavelo-bingo-${dev}-${ino}`);
  }
  const before = process.cwd();
  process.chdir(userDataFolder);
  try {
    return work(DOOR);
  } finally {
    process.chdir(before);
  }
};

const hear = (note: LaunchNote) => {
  if (answerLaunch) answerLaunch(note);
  else early.push(note);
};

const listenTo = (launch: Socket) => {
  let text = '';
  launch.unref();
  launch.on('error', () => {});
  launch.on('data', (part) => {
    text += part;
    if (text.length > LONGEST_NOTE) return launch.destroy();
    if (!text.endsWith('\n')) return;
    try {
      const note: unknown = JSON.parse(text);
      launch.end('heard');
      if (typeof note === 'object' && note !== null) hear(note as LaunchNote);
    } catch {
      launch.destroy();
    }
  });
};

const openDoor = () =>
  new Promise<Server>((resolve, reject) => {
    // The one before was killed, or it would still hold the lock.
    if (process.platform !== 'win32') rmSync(join(userDataFolder, DOOR), { force: true });
    const server = createServer(listenTo);
    server.once('error', reject);
    atDoor((address) => server.listen(address, () => resolve(server.unref())));
  });

/** Whether a running copy was there and took the note. */
const tellRunningCopy = (note: LaunchNote) =>
  new Promise<boolean>((resolve) => {
    let heard = false;
    const running = atDoor((address) => connect(address, () => running.write(`${JSON.stringify(note)}\n`)));
    running.on('data', () => {
      heard = true;
    });
    running.on('error', () => {});
    running.on('close', () => resolve(heard));
  });

/**
 * Makes this process the one copy that runs on its user-data folder. Answers false, once the running copy has the note,
 * when there is one already.
 */
export const takeLock = (note: LaunchNote): Promise<boolean> => {
  taken ??= take(note);
  return taken;
};

const take = async (note: LaunchNote): Promise<boolean> => {
  ownUserDataFolder();
  for (let attempt = 0; attempt < MOST_ATTEMPTS; attempt += 1) {
    lock = lockFolder();
    if (lock) {
      door = await openDoor().catch((error) => {
        console.error('Other launches cannot be heard:', error);
        return undefined;
      });
      return true;
    }
    if (await tellRunningCopy(note)) return false;
    // The other copy is about to listen, or has just ended.
    await delay(50);
  }
  return false;
};

/** Hears of refused launches, those that came before anyone listened included. */
export const onSecondLaunch = (listener: (note: LaunchNote) => void) => {
  answerLaunch = listener;
  for (const note of early.splice(0)) listener(note);
};

/** For a new copy that is about to start. */
export const releaseLock = () => {
  door?.close();
  lock?.close();
  door = lock = undefined;
};
