/** The host's settings and its winning pattern, and what each change of them means on this phone. */
import { OLD_PAGE_MESSAGE } from '../../../lib/common/phone-game/messages.ts';
import { PLAYER_PROTOCOL } from '../../../lib/common/phone-game/protocol.ts';
import { webAddress } from '../../shared/address/web-address.ts';
import { isRecord, numberOf, textOf } from '../../shared/storage/read.ts';
import { sanitizeMask } from '../cards/read-cards.ts';
import { showConnectionBanner } from '../connection/banner.ts';
import { autoMarkBox, autoMarkToggle, doublesBox } from '../elements.ts';
import { offerCardCounts } from '../join/card-count.ts';
import { updateButtonState } from '../play/call-bingo.ts';
import { handBackMarks, keepShownOnCards } from '../play/kept-marks.ts';
import { paintCards } from '../play/paint.ts';
import { isAnyCardWinning, paperRules } from '../play/rules.ts';
import { state } from '../state.ts';
import { type SavedGame, saveFields, saveMarkState } from '../storage/saved-game.ts';
import { applyTheme } from '../theme/apply-theme.ts';

/**
 * Values arrive unchecked from the host, so each is narrowed or given a default before it reaches
 * `state`.
 */
type Message = Record<string, unknown>;

const followAutoMark = (hostAutoMark: boolean) => {
  // Compared before the new value is written, so a repeated message does not lift a call lock.
  if (state.hostAutoMark !== hostAutoMark) state.callLocked = false;
  state.hostAutoMark = hostAutoMark;
  autoMarkToggle.hidden = !hostAutoMark;
  if (hostAutoMark) {
    handBackMarks();
    // Null means the player has never chosen and gives true; a chosen false stays false through
    // the host's switching.
    state.autoMark = state.autoMarkChoice ?? true;
    autoMarkBox.checked = state.autoMark;
    return;
  }
  // Runs only on the step from on to off, since `autoMark` is cleared below and a repeat finds it
  // false. Held songs cannot be shown yet, so they are queued to become the player's marks on
  // reveal.
  if (state.autoMark) {
    for (const songId of state.pendingVideos) if (!state.unmarkedVideos.has(songId)) state.markOnReveal.add(songId);
    keepShownOnCards();
  }
  state.autoMark = false;
};

/** True when another pattern wins from now on. The host has then lifted its call locks. */
const followPattern = (type: unknown, mask: unknown): boolean => {
  // Compared as text because masks are nested arrays, which `===` would tell apart even with equal
  // contents.
  const before = JSON.stringify([state.patternType, state.customPatternMask]);
  state.patternType = textOf(type) ?? 'horizontal';
  state.customPatternMask = state.patternType === 'custom' ? sanitizeMask(mask) : null;
  if (JSON.stringify([state.patternType, state.customPatternMask]) === before) return false;
  state.callLocked = false;
  // `checkForWin` stays silent while this is true, so clearing it lets a win under the new pattern
  // sound again.
  state.hasWinningCard = false;
  return true;
};

/** All that a message changes on this phone. The same settings twice leave the page as they found it. */
export const handleSettingsUpdate = (settings: Message) => {
  // Must be read first: `paperRules` depends on `hostProtocol` and `hostAutoMark`, and both change
  // in the next steps.
  const playedOnPaper = paperRules();
  state.hostProtocol = numberOf(settings.protocol) ?? 1;
  followAutoMark(Boolean(settings.autoMarkEnabled));
  if (paperRules() !== playedOnPaper) state.hasWinningCard = isAnyCardWinning();
  state.delaySeconds = numberOf(settings.delaySeconds) ?? 0;
  // With `||` a count of 0 also becomes 2, whereas a delay of 0 is a valid value.
  state.maxCards = numberOf(settings.maxCardsPerPlayer) || 2;
  // May set `hasWinningCard` back to false after the judgement above, which still went by the old
  // pattern. The result is not needed, as the cards are painted either way.
  followPattern(settings.patternType, settings.customMask);
  state.reviewLink = textOf(settings.reviewLink);
  state.showNextRequired = settings.showNextRequired !== false;
  const theme = isRecord(settings.theme) ? settings.theme : null;
  applyTheme(theme);
  paintCards();
  updateButtonState();

  const defaultCards = numberOf(settings.defaultCards) || 2;
  offerCardCounts(defaultCards);
  const { hostProtocol, hostAutoMark, autoMark, delaySeconds, maxCards, showNextRequired } = state;
  const { patternType, customPatternMask, reviewLink, hasWinningCard } = state;
  saveFields({
    ...{
      hostProtocol,
      autoMarkEnabled: hostAutoMark,
      autoMark,
      delaySeconds,
      maxCards,
      defaultCards,
      showNextRequired,
    },
    ...{ patternType, customPatternMask, reviewLink, hasWinningCard, theme: theme as SavedGame['theme'] },
  });
};

/**
 * Takes the answer to `askForSettings`. Polling goes straight to `handleSettingsUpdate`, so the
 * banner, the pass address and `passesEnabled` are not touched by it.
 */
export const onSettings = (settings: Message) => {
  if ((numberOf(settings.protocol) ?? 1) > PLAYER_PROTOCOL) showConnectionBanner(OLD_PAGE_MESSAGE);
  // An answer without a usable address keeps the one learned earlier.
  state.cachedPassUrl = webAddress(textOf(settings.passUrl)) || state.cachedPassUrl;
  if (typeof settings.passesEnabled === 'boolean') saveFields({ passesEnabled: settings.passesEnabled });
  handleSettingsUpdate(settings);
};

export const onUpdatePattern = (pattern: Message) => {
  // A pattern that is already in force ends here, so a win already noted under it is kept.
  if (!followPattern(pattern.patternType, pattern.mask)) return;
  paintCards();
  updateButtonState();
  const { patternType, customPatternMask } = state;
  saveFields({ patternType, customPatternMask, hasWinningCard: false });
};

/** The player's own choices under the cards. */
export const watchCardOptions = () => {
  autoMarkBox.addEventListener('change', () => {
    state.autoMark = autoMarkBox.checked;
    // The choice is stored apart from `autoMark`, because `followAutoMark` clears the latter when
    // the host switches off. The win is not judged anew: `cardHasWon` does not read either of
    // them.
    state.autoMarkChoice = autoMarkBox.checked;
    paintCards();
    saveMarkState({ autoMark: state.autoMark, autoMarkChoice: state.autoMarkChoice });
  });
  doublesBox.addEventListener('change', () => {
    state.markDoubles = doublesBox.checked;
    paintCards();
    saveFields({ markDoubles: state.markDoubles });
  });
};
