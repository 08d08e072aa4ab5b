/*
 * Puts questions to the help handlers as a page would, with a sandbox in place of the account
 * server, and checks both the answers and what stays in the threads. The requests that the sandbox
 * received show which history went along, and faults set for a path make it fail in different
 * ways. Each test begins with a newly opened database, no faults and a login.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { HelpAnswer } from '../../lib/common/help/help.ts';
import { HOST, requests, sandbox } from '../../test/support/account.ts';

/**
 * Awaited here, after the static imports have run, so that the account sandbox is in place before
 * these application modules load.
 */
const { openTestDatabase } = await import('../../test/support/database.ts');
const { openPage } = await import('../../test/support/page.ts');
const { registerAccount } = await import('../account/index.ts');
const { row, run } = await import('../database/index.ts');
const { registerHelp } = await import('./index.ts');

registerAccount();
registerHelp();
const { ask } = openPage();
Object.assign(console, { log: () => {}, error: () => {} });

beforeEach(async () => {
  openTestDatabase();
  sandbox.switches.faults = {};
  await ask('login', HOST);
});

const threadOf = ({ threadId }: HelpAnswer) => threadId ?? '';

test('a conversation is kept, and its last messages go with the next question', async () => {
  // No thread has this id, so keepQuestion opens a new one under an id of its own.
  const first = await ask('help-ask', { threadId: 'deleted long ago', question: `  ${'Why? '.repeat(40)}` });
  assert.ok(first.success && !first.answered);
  const { threadId } = first;
  for (let number = 1; number <= 5; number += 1) {
    await ask('help-ask', { threadId, question: `How do I change my business name, ${number}?` });
  }
  // By the last request 11 messages are stored: the first question and its reply, four more pairs,
  // and question 5. historyOf drops the newest and sends the last 8 of the other 10, which are
  // pairs 1 to 4.
  const { question, history } = JSON.parse(requests.at(-1)?.body ?? '');
  assert.equal(question, 'How do I change my business name, 5?');
  assert.deepEqual(
    history.map(({ role }: { role: string }) => role),
    Array(4).fill(['user', 'assistant']).flat(),
  );
  assert.equal(history.at(-2).content, 'How do I change my business name, 4?');

  const thread = await ask('help-thread', threadId);
  // Titles are cut at 80 characters, which is 16 times the five of 'Why? '.
  assert.equal(thread?.title, 'Why? '.repeat(16));
  assert.deepEqual(
    thread?.messages.slice(0, 4).map(({ role, answered, sources }) => [role, answered, sources.length]),
    [
      ['user', true, 0],
      ['assistant', false, 0],
      ['user', true, 0],
      ['assistant', true, 1],
    ],
  );

  await ask('help-delete-thread', threadId);
  assert.equal(await ask('help-thread', threadId), null);
  assert.deepEqual(await ask('help-threads'), []);
  assert.equal(row('SELECT 1 FROM help_messages'), undefined);
});

test('a question without an answer stays in its thread, which does not count as newer', async () => {
  const answered = await ask('help-ask', { threadId: null, question: 'How do I change my business name?' });
  const threadId = threadOf(answered);
  // No real timestamp equals this mark. Once a thread exists only keepAnswer moves updated_at, so
  // a failed question must leave it standing.
  run("UPDATE help_threads SET updated_at = 'before'");
  // In order: a refusal with the server's own words, a refusal without usable ones, and no
  // response at all, which ends in the catch of ask.
  const failures: [fault: (typeof sandbox.switches.faults)[string], message: string][] = [
    [{ status: 429, message: 'Too many questions' }, 'Too many questions'],
    ['html-502', 'Help could not answer just now.'],
    ['drop', 'Help could not be reached. Check your internet connection and try again.'],
  ];
  for (const [fault, message] of failures) {
    sandbox.switches.faults['/kb/ask'] = fault;
    const answer = await ask('help-ask', { threadId, question: 'And now?' });
    assert.deepEqual(answer, { success: false, threadId, message });
  }
  const thread = await ask('help-thread', threadId);
  assert.equal(thread?.updated_at, 'before');
  // Each question is stored before its request goes out, so the three failures leave three user
  // messages with no reply between them.
  assert.deepEqual(
    thread?.messages.map(({ role }) => role),
    ['user', 'assistant', 'user', 'user', 'user'],
  );
  // Trimmed to nothing, the question is turned away before keepQuestion, so the answer carries no
  // threadId.
  assert.deepEqual(await ask('help-ask', { threadId, question: ' \n' }), {
    success: false,
    message: 'Ask a question.',
  });
});

test('whatever an answer holds, only text and web addresses of it are kept', async () => {
  const sources = [
    { slug: 'a', title: 'A', tutorialNumber: 0, videoUrl: 'https://video.example/a', onClick: 'x' },
    { slug: 'b', title: 'B', videoUrl: 'javascript:alert(1)' },
    { slug: {}, title: { html: 'C' } },
    null,
  ];
  // An unknown key or an address that is not a web one is dropped while its source stays; a source
  // without a text slug and title goes altogether. The tutorialNumber 0 must survive, though it is
  // falsy.
  const kept = [
    { slug: 'a', title: 'A', tutorialNumber: 0, videoUrl: 'https://video.example/a' },
    { slug: 'b', title: 'B' },
  ];
  const { threadId } = (await ask('help-ask', { threadId: null, question: 'How do I change my business name?' })) as {
    threadId: string;
  };
  // As an older version may have written them.
  run("UPDATE help_messages SET sources = ? WHERE role = 'assistant'", JSON.stringify(sources));
  // The update went past the cleaning that ask does, so this shows that readThread cleans again on
  // the way out.
  assert.deepEqual((await ask('help-thread', threadId))?.messages.at(-1)?.sources, kept);
});

test('help is there only when the server says so', async () => {
  // A 404 is still an answer, so it gives no offline mark; only a request that throws does.
  const answers: [fault: (typeof sandbox.switches.faults)[string], status: object][] = [
    [undefined, { available: true }],
    [{ status: 404 }, { available: false }],
    ['drop', { available: false, offline: true }],
  ];
  for (const [fault, status] of answers) {
    sandbox.switches.faults['/kb/status'] = fault;
    assert.deepEqual(await ask('help-status'), status);
  }
});
