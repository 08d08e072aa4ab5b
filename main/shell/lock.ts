import { mkdirSync, rmSync, statSync } from 'node:fs';
import { connect, createServer, type Server } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { userDataFolder } from './paths.ts';

/** What a refused launch tells the running copy. */
export type LaunchNote = Record<string, unknown>;

let lock: Server | undefined;
let taken: Promise<boolean> | undefined;
let answerLaunch: ((note: LaunchNote) => void) | undefined;
const early: LaunchNote[] = [];

/** A listening socket is the lock: the system takes it back however its owner ends. */
const address = (): string => {
  mkdirSync(userDataFolder, { recursive: true });
  // By its place on the disk, a folder is the same under every path that leads to it.
  const { dev, ino } = statSync(userDataFolder, { bigint: true });
  const name = `tavelo-bingo-${process.getuid?.() ?? 'user'}-${dev}-${ino}`;
  if (process.platform === 'win32') return `\\\\.\\pipe\\${name}`;
  return process.platform === 'linux' ? `\0${name}` : join(tmpdir(), name);
};

const hear = (note: LaunchNote) => {
  if (answerLaunch) answerLaunch(note);
  else early.push(note);
};

const listen = () =>
  new Promise<Server | undefined>((resolve, reject) => {
    const server = createServer((launch) => {
      let text = '';
      launch.on('error', () => {});
      launch.on('data', (part) => {
        text += part;
        if (!text.endsWith('\n')) return;
        launch.end('heard');
        hear(JSON.parse(text));
      });
    });
    server.once('error', (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE' ? resolve(undefined) : reject(error),
    );
    server.listen(address(), () => resolve(server.unref()));
  });

/** Whether a running copy was there and took the note. */
const tellRunningCopy = (note: LaunchNote) =>
  new Promise<boolean>((resolve) => {
    let heard = false;
    const running = connect(address(), () => running.write(`${JSON.stringify(note)}\n`));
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
  for (;;) {
    lock = await listen();
    if (lock) return true;
    if (await tellRunningCopy(note)) return false;
    // Its owner has just ended. Only a socket that is a file stays behind.
    if (process.platform === 'darwin') rmSync(address(), { force: true });
  }
};

/** Hears of refused launches, those that came before anyone listened included. */
export const onSecondLaunch = (listener: (note: LaunchNote) => void) => {
  answerLaunch = listener;
  for (const note of early.splice(0)) listener(note);
};

/** For a new copy that is about to start. */
export const releaseLock = () => {
  lock?.close();
  lock = undefined;
};
