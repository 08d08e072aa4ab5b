/*
 * Checks which database a launch opens by turning the chosen file name straight into its label.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { databaseFileName, databaseLabel } from './database-file.ts';

/**
 * Scratch wins over demo when both are asked for. The variables count only as '1', and scratch has
 * no command line switch, so '--scratch' leaves the live database.
 */
const cases: [parameters: string[], environment: Record<string, string>, label: string][] = [
  [[], {}, 'live'],
  [['--verbose', '--demo'], {}, 'demo'],
  [[], { TAVELO_BINGO_DEMO: '1' }, 'demo'],
  [[], { TAVELO_BINGO_DEMO: 'true' }, 'live'],
  [['--demo'], { TAVELO_BINGO_SCRATCH: '1' }, 'scratch'],
  [['--scratch'], {}, 'live'],
];

test('The command line and the environment choose the database', () => {
  for (const [parameters, environment, label] of cases) {
    assert.equal(databaseLabel(databaseFileName(parameters, environment)), label);
  }
  assert.equal(databaseLabel('backup.db'), 'other');
});
