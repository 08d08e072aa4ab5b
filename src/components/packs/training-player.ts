/** The embedded player of the public video site: its addresses, and the messages that it takes. */
export const PLAYER_ORIGIN = 'https://www.youtube.com';

/** The player's address for the video that a link names; null for a link to anything else. */
export const embedAddress = (link: string): string | null => {
  const [, id] = /(?:youtu\.be\/|[?&]v=|\/embed\/|\/shorts\/)([\w-]{11})/.exec(link) ?? [];
  return id ? `${PLAYER_ORIGIN}/embed/${id}` : null;
};

/** With a start the player begins to play there by itself. */
export const embedWithOptions = (address: string, start: number | null): string => {
  const options = new URLSearchParams({ enablejsapi: '1' });
  if (/^https?:$/.test(location.protocol)) options.set('origin', location.origin);
  if (start !== null) {
    options.set('start', String(start));
    options.set('autoplay', '1');
  }
  return `${address}?${options}`;
};

/** The seconds of "2:18" or "1:02:18"; null for what is no time. */
export const chapterSeconds = (time: string): number | null => {
  const parts = time.split(':').map(Number);
  if (parts.length > 3 || !parts.every((part) => part >= 0 && part < Number.POSITIVE_INFINITY)) return null;
  return parts.reduce((seconds, part) => seconds * 60 + part, 0);
};

/** Asks a player that has loaded to tell how it is. */
export const LISTENING = { event: 'listening', id: 1, channel: 'widget' };

export const command = (func: 'seekTo' | 'playVideo', ...args: (number | boolean)[]) => ({
  event: 'command',
  func,
  args,
});
