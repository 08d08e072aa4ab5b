/**
 * Before a Pass holder's first cards: which round they are for, and that it counts. A Pass never stands between players and
 * their cards, so whatever fails leads straight to them.
 */
import type { ClaimGameContext, RoundClaimed } from '../../../lib/common/claims/answers.ts';
import { ask } from '../../shared/ask.ts';
import { make } from '../../shared/make.ts';
import { countOfCards, roundRows } from '../../shared/rows.ts';
import { passCode } from '../../shared/storage/device.ts';
import { state } from '../state.ts';

const GUARD_MS = 8000;

/** The panel that is up, and what leads on from it. */
let shown: { panel: HTMLElement; goOn: () => void } | null = null;

export const hideRoundClaim = () => {
  const gone = shown;
  shown = null;
  gone?.panel.remove();
  gone?.goOn();
};

/** Claims the round with the cards that the host dealt, and says why when it is refused. */
const claim = async (cards: number, button: HTMLButtonElement, message: HTMLElement) => {
  button.disabled = true;
  try {
    const sent = { code: passCode(), mode: 'digital', cards };
    const { ok, body } = await ask<RoundClaimed>('/api/claim/round', sent);
    if (!ok || !body.success) {
      message.textContent = body.message || 'That did not work. Ask the host for help.';
      message.scrollIntoView({ block: 'nearest' });
      button.disabled = false;
      return;
    }
  } catch {
    // What was not recorded is the host's to put right.
  }
  if (shown?.panel.contains(button)) hideRoundClaim();
};

const choicesOf = (claimed: boolean, cards: number, message: HTMLElement) => {
  const button = (text: string, className: string, press: (button: HTMLButtonElement) => void) => {
    const made = make('button', { type: 'button', className }, text);
    made.addEventListener('click', () => press(made));
    return made;
  };
  if (claimed) return [button('Start playing', 'go', hideRoundClaim)];
  return [
    button('Claim this round', 'go', (pressed) => claim(cards, pressed, message)),
    button('Not this round', '', hideRoundClaim),
  ];
};

const renderRoundClaim = (round: Partial<ClaimGameContext>, cards: number, goOn: () => void) => {
  const claimed = round.alreadyClaimed === true;
  const heading = make(
    'h2',
    { id: 'round-claim-heading', tabIndex: -1 },
    claimed ? "You're in for this round" : 'Claim this round',
  );
  const player = round.displayName ? `Playing as ${round.displayName}. ` : '';
  const counted = claimed ? 'These cards and any wins are counted towards your Player Pass.' : '';
  const rows = roundRows([
    ['Venue', round.venueName],
    ['Playlist', round.playlistName],
    ['Round', round.roundLabel],
    ['Your cards', countOfCards(round.claimedCards || round.issuedCards || cards)],
  ]);
  const message = make('p', { className: 'refusal' });
  message.setAttribute('role', 'alert');
  const content = make('div', {}, heading, make('p', {}, player + counted), make('dl', { className: 'rows' }, ...rows));
  content.append(...choicesOf(claimed, cards, message), message);

  const panel = make('div', { id: 'round-claim' }, content);
  panel.setAttribute('role', 'dialog');
  panel.setAttribute('aria-modal', 'true');
  panel.setAttribute('aria-labelledby', heading.id);
  hideRoundClaim();
  shown = { panel, goOn };
  document.body.append(panel);
  heading.focus();
};

/** Resolves when the cards may be shown. `seat` is the value of `joinSession` when they came. */
export const showRoundClaim = async (cards: number, seat: number): Promise<void> => {
  const code = passCode();
  if (!code) return;
  await new Promise<void>((goOn) => {
    let late = false;
    const guard = setTimeout(() => {
      late = true;
      goOn();
    }, GUARD_MS);
    ask<ClaimGameContext>(`/api/claim/game-context?mode=digital&code=${encodeURIComponent(code)}`)
      .finally(() => clearTimeout(guard))
      .then(({ ok, body }) => {
        // No panel comes up over cards that are in use already, nor over the game's end.
        const wanted = !late && seat === state.joinSession && !state.gameHasEnded;
        if (ok && body.live && wanted) renderRoundClaim(body, cards, goOn);
        else goOn();
      })
      .catch(() => goOn());
  });
};
