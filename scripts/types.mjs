// Type checks, one for each room of the house. A room's tsconfig lists the files it may import: a page that imports
// `main/`, or a shared rule that imports Node, does not pass.
import { spawn } from 'node:child_process';
import { globSync } from 'node:fs';
import { resolve } from 'node:path';

const root = resolve(import.meta.dirname, '..');
const rooms = globSync(
  ['tsconfig.json', '{main,lib,src,sandbox,game-broadcast,broadcast,public,remote-page}/{,*/}tsconfig.json'],
  {
    cwd: root,
  },
);
const tsc = resolve(root, 'node_modules/typescript/bin/tsc');

const notes = (room) => resolve(root, 'node_modules/.cache/types', `${room.replaceAll(/\W/g, '-')}.tsbuildinfo`);

const check = (room) =>
  new Promise((done) => {
    spawn(process.execPath, [tsc, '-p', room, '--tsBuildInfoFile', notes(room)], { cwd: root, stdio: 'inherit' }).on(
      'close',
      done,
    );
  });

const failed = (await Promise.all(rooms.map(check))).filter((code) => code !== 0);
process.exit(failed.length ? 1 : 0);
