/** One Pass: its games, wins and badges. Looking at a Pass changes nothing of the phone's own. */
import '../shared/styles/base.css';
import '../shared/styles/passes.css';
import './pass.css';
import type { PassView } from '../../lib/common/claims/answers.ts';
import { ask } from '../shared/ask.ts';
import { find } from '../shared/find.ts';
import { watchKeyboard } from '../shared/keyboard.ts';
import { say, UNREACHABLE } from '../shared/message.ts';
import { passCode } from '../shared/storage/device.ts';
import { showView } from '../shared/views.ts';
import { badgeRow } from './badge-row.ts';

const form = find('form');

/**
 * Draws from whatever the answer holds: missing figures become 0 and missing lists empty.
 * Everything is overwritten, so a second lookup leaves nothing of the first.
 */
const drawPass = ({
  code,
  displayName,
  gamesPlayed,
  cardsPlayed,
  wins,
  badges = [],
  standings = [],
}: Partial<PassView>) => {
  const figures = { games: gamesPlayed, cards: cardsPlayed, wins };
  // The keys of figures are the ids of the elements, so renaming one means changing the page too.
  for (const [id, figure] of Object.entries(figures)) find(id).textContent = String(figure ?? 0);
  find('name').textContent = displayName ?? '';
  find('held-code').textContent = code ?? '';
  find('standing-now').hidden = standings.length === 0;
  find('standings').replaceChildren(...standings.map((badge) => badgeRow(badge, `Currently #${badge.position}`)));
  find('badges').replaceChildren(...badges.map((badge) => badgeRow(badge, badge.description)));
  find('no-badges').hidden = badges.length > 0;
  showView('pass');
};

/** Back to where a code can be typed. */
const refuse = (reason: string) => {
  // The form is hidden when the page opened with a code, and without this a failed lookup would
  // leave no way to try another.
  form.hidden = false;
  say(reason);
};

const lookUp = async (code: string) => {
  // Clears the message of the attempt before.
  say('');
  try {
    // Encoded because the code may be typed by hand: a slash or question mark in it would
    // otherwise change the path that is asked for.
    const { ok, body } = await ask<PassView>(`/api/pass/${encodeURIComponent(code)}`);
    if (ok) drawPass(body);
    else refuse(body.message || 'Could not find that Pass.');
  } catch {
    refuse(UNREACHABLE);
  }
};

watchKeyboard();
form.addEventListener('submit', (event) => {
  // Otherwise the browser would submit the form itself and load a new page over the lookup.
  event.preventDefault();
  const typed = find<HTMLInputElement>('code').value.trim();
  if (typed) lookUp(typed);
});
/**
 * A code in the address wins over the phone's own Pass, so someone else's can be looked at. An
 * empty one counts as none.
 */
const held = new URLSearchParams(location.search).get('code') || passCode();
form.hidden = Boolean(held);
if (held) lookUp(held);
