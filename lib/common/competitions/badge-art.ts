/**
 * The pictures and colours that badges have. The console and the Pass page on players' phones draw the same picture for each
 * name, and nothing has to be sent for it.
 */

export const BADGE_ICONS = [
  'Award',
  'Trophy',
  'Medal',
  'Crown',
  'Star',
  'Sparkles',
  'Flame',
  'Zap',
  'Heart',
  'ThumbsUp',
  'PartyPopper',
  'Gift',
  'Target',
  'Rocket',
  'Gem',
  'Diamond',
  'Shield',
  'Ticket',
  'Music',
  'Mic',
] as const;

export type BadgeIcon = (typeof BADGE_ICONS)[number];

/** Neither light nor dark, so that a badge can be read in both looks and on the projector. */
export const BADGE_COLOURS = [
  { name: 'lime', hex: '84cc16' },
  { name: 'green', hex: '22c55e' },
  { name: 'teal', hex: '14b8a6' },
  { name: 'sky', hex: '0ea5e9' },
  { name: 'indigo', hex: '6366f1' },
  { name: 'violet', hex: '8b5cf6' },
  { name: 'pink', hex: 'ec4899' },
  { name: 'red', hex: 'ef4444' },
  { name: 'orange', hex: 'f97316' },
  { name: 'amber', hex: 'f59e0b' },
] as const;

export const DEFAULT_ICON: BadgeIcon = 'Award';
export const DEFAULT_COLOUR = '84cc16';

/** A badge with an unknown picture is still a badge. */
export const normaliseIcon = (icon: unknown): BadgeIcon => BADGE_ICONS.find((name) => name === icon) ?? DEFAULT_ICON;

export const normaliseColour = (colour: unknown): string => {
  const wanted = String(colour ?? '')
    .replace(/^#/, '')
    .toLowerCase();
  return BADGE_COLOURS.find(({ hex }) => hex === wanted)?.hex ?? DEFAULT_COLOUR;
};
