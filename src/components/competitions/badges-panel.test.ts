/*
 * Checks the wording of badges directly, then drives the badge editor in a browser against a faked
 * core. The second test walks one badge through several changes of mind and compares what reaches
 * the faked update call with what should be left after hidden choices are dropped. Its steps build
 * on each other, so their order matters.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { BadgeEntry } from '../../../lib/common/competitions/answers.ts';
import type { BadgeInput } from '../../../lib/common/competitions/badge.ts';
import { BADGE_COLOURS, BADGE_ICONS } from '../../../lib/common/competitions/badge-art.ts';
import { openScreen } from '../../../test/support/console-screen.ts';
import { badgeSummary, pushPreview } from './badge-texts.ts';

/**
 * An all-venues milestone with its unused fields null; the cases below change only what they are
 * about.
 */
const regular: BadgeEntry = {
  id: 'regular',
  name: 'Regular',
  description: null,
  icon: 'Award',
  colour: '84cc16',
  scope: 'all_venues',
  venue_id: null,
  venue_name: null,
  metric: 'games_played',
  pattern_filter: null,
  rule_type: 'threshold',
  threshold: 10,
  rank_limit: null,
  window_kind: 'all_time',
  window_days: null,
  competition_id: null,
  competition_name: null,
  status: 'active',
  push_enabled: 1,
  push_message: null,
  awarded_count: 3,
  org_id: null,
  created_at: '',
  updated_at: '',
};

test('a badge is told in one line', () => {
  const cases: [changes: Partial<BadgeEntry>, text: string][] = [
    [{}, '10+ games played · all venues · all time'],
    [
      { metric: 'wins', pattern_filter: 'full', scope: 'venue', window_kind: 'rolling_days', window_days: 30 },
      '10+ wins (Full houses only) · a deleted venue · last 30 days',
    ],
    [
      { rule_type: 'rank', rank_limit: 3, metric: 'points', window_kind: 'competition' },
      'Top 3 competition points · all venues · a competition',
    ],
  ];
  // The venue list is empty on purpose, so the case with a venue scope has to come out as a
  // deleted venue.
  for (const [changes, text] of cases) assert.equal(badgeSummary({ ...regular, ...changes }, []), text);
  // Blanks count as missing: the default message and the placeholder name are both used.
  assert.equal(pushPreview(' ', ' '), 'You earned the Badge name badge!');
  // Placeholders match in upper or lower case, and a name such as "$& $1" must come out as typed
  // instead of being read as a replacement pattern.
  assert.equal(pushPreview('{Player}: {badge}, {BADGE}!', '$& $1'), 'Alex: $& $1, $& $1!');
});

test('a badge is sent without what its other choices hide, and awarded at once', async () => {
  const sent: BadgeInput[] = [];
  const { page } = await openScreen('Venues', {
    players: { isEnabled: () => true },
    venues: { list: () => [] },
    system: { getSystemLocale: () => 'en-AU' },
    competitions: { list: () => [] },
    badges: {
      list: () => [regular],
      art: () => ({ icons: BADGE_ICONS, colours: BADGE_COLOURS }),
      update: (badge) => {
        // Keeps what the editor sends, for the comparison at the end.
        sent.push(badge);
        return { success: true };
      },
      // This count is what the closing message must report.
      award: () => ({ awarded: 2 }),
    },
  });
  await page.getByText('3 earned').waitFor();
  await page.getByRole('button', { name: 'Edit Regular' }).click();
  const editor = page.getByRole('dialog');
  await editor.getByLabel('Counts').selectOption('Wins');
  await editor.getByLabel('Which wins').selectOption('Crosses only');
  // Leaving wins hides the filter just chosen, so "Crosses only" must arrive as null.
  await editor.getByLabel('Counts').selectOption('Competition points');
  await editor.getByText('Points only exist inside a competition').waitFor();
  // Has to come before the change of kind, which takes the Reach field away. Emptied, it is sent
  // as a threshold of 0.
  await editor.getByLabel('Reach').fill('');
  await editor.getByRole('radio', { name: 'Award' }).focus();
  // The arrow key moves the choice from Award to the next picture, expected to be Trophy.
  await page.keyboard.press('ArrowRight');
  await editor.getByLabel('Kind').selectOption({ index: 1 });
  // The notice appears for a leaderboard badge, yet push_enabled keeps its value and is still sent
  // as true.
  await editor.getByText('can’t send a notification').waitFor();
  await editor.getByRole('button', { name: 'Save Changes' }).click();
  await page.getByText('2 awarded straight away.').waitFor();
  // Compares only the fields listed. The rank_limit of 10 was null in the stored badge and comes
  // from the defaults of a new one.
  assert.partialDeepStrictEqual(sent[0], {
    id: 'regular',
    icon: 'Trophy',
    pattern_filter: null,
    competition_id: null,
    rule_type: 'rank',
    threshold: 0,
    rank_limit: 10,
    push_enabled: true,
  });
});
