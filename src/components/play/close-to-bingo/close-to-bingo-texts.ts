/** The words of the "Close to bingo" panel. */
export const BINGO_STATE_TEXTS = {
  'not-called': 'Bingo, not called',
  called: 'Bingo, called',
  confirmed: 'Bingo, confirmed winner',
  'not-checked': 'Bingo, not checked yet',
};

interface NeededSong {
  readonly title?: string | null;
  readonly artist?: string | null;
}

export const songLabel = ({ title, artist }: NeededSong): string =>
  `"${title || 'a song'}"${artist ? ` (${artist})` : ''}`;

/** Which songs would win for a card. */
export const needsText = (songs: readonly NeededSong[] | null | undefined): string => {
  if (!songs?.length) return 'One to go';
  return `Needs ${songs.length > 1 ? 'one of: ' : ''}${songs.map(songLabel).join(', ')}`;
};

/** "2 bingo (1 not called), 3 one to go"; `openWord` says what the open ones among the bingos still are. */
export const countLine = (bingos: number, open: number, openWord: string, oneToGo: number): string =>
  [
    bingos !== 0 && `${bingos} bingo${open === 0 ? '' : ` (${open} ${openWord})`}`,
    oneToGo !== 0 && `${oneToGo} one to go`,
  ]
    .filter(Boolean)
    .join(', ');
