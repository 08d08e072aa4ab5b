/**
 * From the command to the console's first paint, against an empty window of the same browser. Both are started anew,
 * turn by turn, with everything they need in place.
 */
import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { findBrowser } from '../main/shell/browser/find.ts';
import { browserFlags } from '../main/shell/browser/launch.ts';

const LIMIT = 1.5;
const TURNS = 9;
