/*
 * Tests the sync texts as plain functions, then drives the Players screen in a page against a fake
 * core. Each page test overrides single members of that core and records what reaches it, so the
 * assertions cover both what the host reads and what was sent. The steps within a test build on
 * one another: a search, a draft or a lost answer from one step is still there in the next.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { ListedPass, PassFields } from '../../../lib/common/players/pass.ts';
import type { DrainSummary, OutboxStatus } from '../../../lib/common/sync/answers.ts';
import type { Broadcast, BroadcastAnswer } from '../../../lib/common/sync/broadcast.ts';
import { openScreen } from '../../../test/support/console-screen.ts';
import type { CoreAnswers } from '../../../test/support/core-api.ts';
import { syncLine, syncToast } from './sync-texts.ts';

/**
 * Nothing waiting, nothing failed and never synced; the cases below change one or two fields of
 * it.
 */
const running = { enabled: true, pending: 0, failed: 0, lastSynced: null, draining: false } as const;

test('the host is told what waits and what could not be sent', () => {
  // The cases follow the precedence in `syncToast`. With 5 sent and 2 failed the failures take the
  // title, while 5 sent and 1 still pending is titled by the 5.
  const cases: [summary: DrainSummary, after: OutboxStatus, title: string][] = [
    [{ skipped: 'signed-out' }, { ...running, pending: 1 }, 'Not signed in'],
    [{ error: 'Disk full' }, running, 'Sync failed'],
    [{ sent: 5, retried: 1, failed: 2 }, running, '2 could not be sent'],
    [{ sent: 5, retried: 1, failed: 0 }, { ...running, pending: 1 }, '5 sent to the server'],
    [{ sent: 0, retried: 3, failed: 0 }, { ...running, pending: 3 }, '3 changes still waiting to sync'],
    [{ skipped: 'already-running' }, { ...running, pending: 1, draining: true }, '1 change still waiting to sync'],
    [{ sent: 0 }, running, 'Everything is already up to date'],
  ];
  for (const [summary, after, title] of cases) assert.equal(syncToast(summary, after).title, title);
  assert.equal(syncLine(running), 'Everything on this machine has reached the server');
  // With a failed record the line must not claim that everything has arrived. It stays empty here,
  // and the screen adds the count of failures itself.
  assert.equal(syncLine({ ...running, failed: 1 }), '');
  assert.match(
    syncLine({ ...running, pending: 1, lastSynced: '2026-12-04T20:00:00Z' }),
    /^1 change waiting to sync · last synced .*2026/,
  );
});

/**
 * Has no email but `email_redacted` of 1, which gives the "imported without one" wording looked
 * for below.
 */
const sam: ListedPass = {
  id: 'sam',
  code: 'AB12CD',
  display_name: 'Sam',
  email: null,
  email_verified_at: null,
  email_redacted: 1,
  org_id: null,
  server_id: null,
  created_at: '',
  updated_at: '',
  deleted_at: null,
  games_played: 1,
  cards_played: 2,
  wins: 0,
  last_seen: null,
};

/**
 * What a test passes in `players` is spread last and so replaces the usual answers; the other
 * members keep working.
 */
const open = (players: CoreAnswers['players']) =>
  openScreen('Players', {
    venues: { list: () => [{ id: 'crown', name: 'The Crown' } as never] },
    players: {
      isEnabled: () => true,
      listPasses: () => [sam],
      syncStatus: () => running,
      // One entry, whatever it holds, is enough: the screen counts the array and writes "1 player
      // has played".
      orgPlayers: () => ({ enabled: true, players: [{}] }),
      ...players,
    },
  });

test('a player is found, added and removed; what the core refuses stays in the editor', async () => {
  const added: PassFields[] = [];
  const passes = [sam, { ...sam, id: 'kim', display_name: 'Kim', code: 'ZZ99ZZ', email: 'kim@quiz.example' }];
  const { page } = await open({
    listPasses: () => passes,
    addPass: (pass) => {
      // The refusal comes before the push, so `added` ends up with the accepted attempt alone.
      if (!pass.email) return { success: false, error: 'A valid email address is required' };
      added.push(pass);
      return { success: true, passId: 'new', code: 'NEW123', source: 'host' };
    },
    deletePass: (id) => {
      passes.splice(
        passes.findIndex((pass) => pass.id === id),
        1,
      );
      return { success: true };
    },
  });
  await page.getByText('1 player has played at your business across every machine it runs').waitFor();
  await page.getByText('no address (imported without one)').waitFor();
  // Spaces and capitals are there on purpose: trimmed and lower-cased, the search is "kim@", which
  // is in Kim's address and in nothing of Sam's.
  await page.getByRole('searchbox').fill(' KIM@ ');
  await page.getByText('no address').waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Remove Kim' }).click();
  await page.getByText('Their games and wins are kept.').waitFor();
  // The search still stands after the removal. Kim is gone and Sam does not match, so the table
  // shows its text for no matches, not the one for having no passes.
  await page.getByText('No players match that search.').waitFor();

  await page.getByRole('button', { name: 'Add Player' }).click();
  const editor = page.getByRole('dialog');
  await editor.getByLabel('Display name').fill('Ada');
  await page.keyboard.press('Enter');
  await page.getByText('A valid email address is required').waitFor();
  // Only the address is typed now. The name "Ada" must have outlived the refusal, as the final
  // comparison expects both.
  await editor.getByLabel('Email address').fill('ada@quiz.example');
  await page.keyboard.press('Enter');
  await page.getByText('Pass created — code NEW123').waitFor();
  assert.deepEqual(added, [{ displayName: 'Ada', email: 'ada@quiz.example' }]);
});

test('a notification whose answer was lost is sent again as it was, also after a restart', async () => {
  const sent: Broadcast[] = [];
  const reach = { success: true, recipients: 2, remainingToday: 1, limit: 2 } as const;
  // Read at each send, so changing it later changes how the fake server answers the next one.
  let answer: BroadcastAnswer = { success: false, uncertain: true, error: 'No answer' };
  const { page } = await open({
    pushBroadcast: (notification) => {
      // Previews are answered but not recorded; `sent` holds real sends only.
      if (notification.preview) return reach;
      sent.push(notification);
      return answer;
    },
  });
  const dialog = page.getByRole('dialog');
  const message = dialog.getByLabel('Message');
  const show = () => page.getByRole('button', { name: 'Send Notification' }).click();
  await show();
  await dialog.getByLabel('Send to players from').selectOption('The Crown');
  await dialog.getByText('Will reach 2 players at The Crown.').waitFor();
  await message.fill(' Tonight ');
  await dialog.getByRole('button', { name: 'Send to 2 players' }).click();
  await dialog.getByRole('button', { name: 'Yes, send to 2 now' }).waitFor();
  // Typing after the first press withdraws the confirmation, which is why "Send to 2 players" has
  // to be pressed again before "Yes, send to 2 now".
  await message.fill(' Tonight at 7 ');
  await dialog.getByRole('button', { name: 'Send to 2 players' }).click();
  await dialog.getByRole('button', { name: 'Yes, send to 2 now' }).click();
  await page.getByText('Could not confirm it was sent').waitFor();

  // The reload drops all React state, so what the dialog shows next can only come from
  // localStorage.
  await page.reload();
  await page.getByRole('link', { name: 'Players' }).click();
  await show();
  await dialog.getByText('Your last notification may already have gone.').waitFor();
  // The text is the trimmed one that was sent, and it is locked: changed words under the same id
  // would no longer be the same notification.
  assert.deepEqual([await message.inputValue(), await message.isDisabled()], ['Tonight at 7', true]);
  answer = { ...reach, duplicate: true };
  await dialog.getByRole('button', { name: 'Send again to check' }).click();
  await dialog.getByRole('button', { name: 'Yes, check and send' }).click();
  await page.getByText('Already sent to 2 players').waitFor();
  // The whole request is compared, its id included, since the id is what lets a server recognise
  // the repeat.
  assert.deepEqual(sent[1], sent[0]);
  assert.deepEqual([sent[0]?.venueId, sent[0]?.body, typeof sent[0]?.requestId], ['crown', 'Tonight at 7', 'string']);

  await show();
  assert.equal(await message.inputValue(), '', 'the next one starts anew');
  await dialog.getByRole('button', { name: 'Cancel' }).click();
});
