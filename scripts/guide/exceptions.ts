const MAC = 'A setting of macOS.';
const WINDOWS = 'A setting of Windows.';

/**
 * What a chapter has in bold or in quotation marks though the application does not say it: what Windows and macOS call a
 * thing, what a player says. Each with its reason, in the order of the alphabet. A section, as "23-for-your-players.md#questions",
 * stands for all headings in it that are in quotation marks.
 */
export const EXCEPTIONS: Readonly<Record<string, string>> = {
  '23-for-your-players.md#questions-players-ask': 'What players say to the host.',
  'Arrange…': MAC,
  'Displays have separate Spaces': MAC,
  'Mirror Displays': MAC,
  'PC screen only': WINDOWS,
  'Second screen only': WINDOWS,
  'Send me notifications': "A tick box on the players' own Pass page, which is not part of the application.",
  'Settings → System → Display': WINDOWS,
  'System Preferences → Displays': MAC,
  'System Settings → Desktop & Dock': MAC,
  'System Settings → Displays': MAC,
};
