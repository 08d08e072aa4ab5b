/*
 * Tests the help screen in a browser page against a small core kept in memory. Each question is
 * recorded together with a function that answers it, so a test decides when an answer comes and
 * whether it fails. Questions and answers are also stored in threads, which the screen can ask for
 * again, and the tests check both what is shown and what was asked.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { HelpAnswer, HelpConversation, HelpMessage, HelpQuestion } from '../../../lib/common/help/help.ts';
import { openScreen } from '../../../test/support/console-screen.ts';
import { until } from '../../../test/support/until.ts';

/** A core whose assistant answers when and what the test says, and keeps everything as the real one does. */
const openHelp = async () => {
  const threads: HelpConversation[] = [];
  // Holds the same arrays as the threads do, so a message pushed here is in its thread at once.
  const kept = new Map<string, HelpMessage[]>();
  const asked: { question: HelpQuestion; reply: (answer: Partial<HelpMessage> | string) => void }[] = [];
  const opened: string[] = [];
  const message = (id: string, fields: Partial<HelpMessage>): HelpMessage => ({
    id,
    role: 'user',
    content: '',
    sources: [],
    answered: true,
    created_at: '',
    ...fields,
  });
  const help = await openScreen('Help', {
    system: { openExternal: (address) => void opened.push(address) },
    help: {
      status: () => ({ available: true }),
      threads: () => threads,
      thread: (id) => threads.find((thread) => thread.id === id) ?? null,
      deleteThread: (id) => {
        threads.splice(
          threads.findIndex((thread) => thread.id === id),
          1,
        );
        return { success: true };
      },
      ask: (question) => {
        // A question without a thread opens a new one, named by how many there are: first "thread
        // 0", then "thread 1".
        const id = question.threadId ?? `thread ${threads.length}`;
        const messages = kept.get(id) ?? [];
        kept.set(id, messages);
        // Stored before there is any answer, so a question that fails leaves its thread behind.
        messages.push(message(`q${messages.length}`, { content: question.question }));
        if (!question.threadId)
          threads.unshift({ id, title: question.question, created_at: '', updated_at: '', messages });
        // Stays open until the test calls reply, which is how an answer can be made to come late.
        const answer = Promise.withResolvers<HelpAnswer>();
        const reply = (given: Partial<HelpMessage> | string) => {
          // A string stands for a failure: the question stays stored and no answer is added to it.
          if (typeof given === 'string') return answer.resolve({ success: false, threadId: id, message: given });
          const stored = message(`a${messages.length}`, { role: 'assistant', ...given });
          messages.push(stored);
          // Sources and the answered flag are fixed here, whatever was given. The given ones are
          // only in the stored message, so a screen that shows them must have read the thread.
          answer.resolve({ success: true, threadId: id, answer: stored.content, sources: [], answered: true });
        };
        asked.push({ question, reply });
        return answer.promise;
      },
    },
  });
  return { page: help.page, asked, opened };
};

/**
 * Waits for the exact number, so a question too many is noticed as well.
 */
const nextQuestion = async (asked: readonly unknown[], count: number) => {
  await until(() => asked.length === count, `question ${count}`);
};

test('whatever an answer holds is text, and its sources open on the web', async () => {
  const { page, asked, opened } = await openHelp();
  await page.getByRole('button', { name: 'What does "Reprint PDFs" mean?' }).click();
  await nextQuestion(asked, 1);
  // Holds a tag, a list that begins at 3, a tutorial numbered 0 and a source without a video.
  asked[0]?.reply({
    content: 'See <img src=x onerror=alert(1)>:\n\n3. **Press** it\n4. Wait',
    answered: false,
    sources: [
      { slug: 'a', title: 'Printing', tutorialNumber: 0, videoUrl: 'https://video.example/a' },
      { slug: 'b', title: '<i>Guide</i>' },
    ],
  });
  // Found as text only if the tag was not turned into an element.
  await page.getByText('See <img src=x onerror=alert(1)>:').waitFor();
  await page.getByText('<i>Guide</i>').waitFor();
  await page.getByText("This isn't in the guides yet.").waitFor();
  assert.equal(await page.locator('main ol').getAttribute('start'), '3');
  assert.equal(await page.locator('main strong').textContent(), 'Press');
  await page.getByRole('button', { name: 'Tutorial 0: Printing' }).click();
  assert.deepEqual(opened, ['https://video.example/a']);
});

test('a failed question comes back for another try, and an answer that comes too late disturbs nobody', async () => {
  const { page, asked } = await openHelp();
  const box = page.getByPlaceholder('Ask a question…');
  // Blanks alone must not be asked, or there would be two questions at the wait for the first.
  await box.fill('  ');
  await page.keyboard.press('Enter');
  await box.fill('First');
  // Breaks the line instead of asking, as the text that comes back below shows.
  await page.keyboard.press('Shift+Enter');
  await page.keyboard.type('line');
  await page.keyboard.press('Enter');
  await nextQuestion(asked, 1);
  asked[0]?.reply('No <b>connection</b>');
  await page.getByText('No <b>connection</b>').waitFor();
  // The failed question is in the box again with its line break, ready for another try.
  assert.equal(await box.inputValue(), 'First\nline');

  await page.getByRole('button', { name: 'Ask', exact: true }).click();
  await nextQuestion(asked, 2);
  asked[1]?.reply({ content: 'Answer' });
  await page.getByText('Answer', { exact: true }).waitFor();
  const past = page.getByRole('navigation', { name: 'Past questions' });
  // The second try went out without a thread, so the failed one and the answered one are both
  // listed.
  assert.equal(await past.getByRole('listitem').count(), 2);

  await box.fill('Second');
  await page.keyboard.press('Enter');
  await nextQuestion(asked, 3);
  // Leaves the conversation while its answer is still to come.
  await page.getByRole('button', { name: 'New question' }).click();
  asked[2]?.reply({ content: 'Too late' });
  // Once the waiting is over, the empty start has to be there still; the late answer must not
  // bring its conversation back.
  await page.getByText('Looking it up…').waitFor({ state: 'detached' });
  await page.getByText('What would you like to know?').waitFor();
  assert.deepEqual(
    asked.map(({ question }) => question.threadId),
    [null, null, 'thread 1'],
  );

  // Both threads bear the same title, its line break read as a blank. The core puts the newest
  // first, so the first is "thread 1", where the late answer was stored all the same.
  await past.getByRole('button', { name: 'First line', exact: true }).first().click();
  await page.getByText('Too late').waitFor();
  // Deletes the conversation that is open, so the screen has to return to its start, with the
  // failed question's thread left in the list.
  await past.getByRole('button', { name: 'Delete First line' }).first().click();
  await page.getByText('What would you like to know?').waitFor();
  assert.equal(await past.getByRole('listitem').count(), 1);
});
