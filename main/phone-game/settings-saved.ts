/** Lets the phones follow the game settings that the host saves. */
import type { PatternMessage } from '../../lib/common/phone-game/protocol.ts';
import { liftLocks } from '../../lib/phone-game/played-songs.ts';
import type { GameSettingsSave } from '../events.ts';
import { readPatternRule } from '../play/index.ts';
import { liveGame } from './live-game.ts';
import { getCurrentSettings } from './settings-message.ts';

/**
 * A change to one of these columns resends the settings. digital_show_next_required is added only
 * for a way with onRelay, since getCurrentSettings leaves showNextRequired out for the others.
 */
const TOLD_AT_ONCE = [
  'digital_auto_mark',
  'digital_auto_mark_delay_seconds',
  'digital_game_max_cards',
  'digital_game_default_cards',
  'review_link',
] as const;

const patternNow = (): PatternMessage => {
  const { patternType, customPatternId, customMask, unreadable } = readPatternRule();
  if (unreadable) return { patternType: 'horizontal' };
  // A custom pattern without an id goes out as 'custom' alone, with neither mask nor customId.
  if (patternType !== 'custom' || !customPatternId) return { patternType };
  return { patternType, mask: customMask, customId: customPatternId };
};

/** A refused call was judged by another pattern: its player may call again. */
export const tellPhonesOfPattern = () => {
  const live = liveGame();
  if (!live) return;
  live.phones.emit('update-pattern', patternNow());
  liftLocks(live.game);
};

export const tellPhonesOfSettings = ({ before, after, changes }: GameSettingsSave) => {
  const live = liveGame();
  if (!live) return;
  const { game, phones, way } = live;
  // Number() makes null and 0 alike, so a save that goes from null to 0 lifts no locks, while 0 to
  // 1 does.
  if (Number(after.digital_auto_mark) !== Number(before.digital_auto_mark)) liftLocks(game);
  const toldAtOnce = way.onRelay ? [...TOLD_AT_ONCE, 'digital_show_next_required' as const] : TOLD_AT_ONCE;
  // Compared with undefined because null and 0 are changes too, such as a cleared review_link.
  if (toldAtOnce.some((column) => changes[column] !== undefined)) phones.emit('settings', getCurrentSettings());
};
