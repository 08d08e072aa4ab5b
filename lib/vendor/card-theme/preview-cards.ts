/**
 * Builds two sample bingo-style grids from fixed song lists, so a theme can be shown without a
 * real playlist. The grid type is turned into a side length and a free-square flag, and both cards
 * are then filled by the same helper. Songs are dealt in list order, with no randomness, so the
 * same grid type gives the same cards on every call.
 */
type Song = readonly [artist: string, title: string];

/**
 * Holds 25 songs, just enough to fill a 5x5 card without a repeat; with fewer, the dealing would
 * wrap round and show a song twice.
 */
const PREVIEW_SONGS: readonly Song[] = [
  ['ABBA', 'Dancing Queen'],
  ['Queen', "Don't Stop Me Now"],
  ['The Proclaimers', "I'm Gonna Be (500 Miles)"],
  ['Toto', 'Africa'],
  ['Wham!', 'Wake Me Up Before You Go-Go'],
  ['Whitney Houston', 'I Wanna Dance with Somebody'],
  ['Bryan Adams', "Summer of '69"],
  ['The Killers', 'Mr. Brightside'],
  ['Dolly Parton', 'Jolene'],
  ['a-ha', 'Take On Me'],
  ['Shania Twain', 'Man! I Feel Like a Woman!'],
  ['Gloria Gaynor', 'I Will Survive'],
  ['Neil Diamond', 'Sweet Caroline'],
  ['Village People', 'Y.M.C.A.'],
  ['Journey', "Don't Stop Believin'"],
  ['Cher', 'Believe'],
  ['Prince', '1999'],
  ['Bon Jovi', "Livin' on a Prayer"],
  ['Madonna', 'Like a Prayer'],
  ['Carly Rae Jepsen', 'Call Me Maybe'],
  ['Pharrell Williams', 'Happy'],
  ['Mark Ronson ft. Bruno Mars', 'Uptown Funk'],
  ['Cyndi Lauper', 'Time After Time'],
  ['Earth, Wind & Fire', 'September'],
  ['Tina Turner', 'The Best'],
];

/** Songs that are hard to print: very long, in one word, in other scripts, right to left, with emoji. */
const PREVIEW_STRESS: readonly Song[] = [
  ['The Long Weekenders', 'The Night We Danced Until the Lights Came On (Again) – Extended Version'],
  ['Julie Andrews', 'Supercalifragilisticexpialidocious'],
  ['邓丽君', '月亮代表我的心'],
  ['美空雲雀', '東京夜曲'],
  ['조용필', '돌아와요 부산항에'],
  ['أم كلثوم', 'أنت عمري'],
  ['עפרה חזה', 'שיר השירים'],
  ['คาราบาว', 'เมดอินไทยแลนด์'],
  ['Nova & The Sparks', 'Party 🎉 All Night ❤️'],
  ['The Presidents of the United States of America', 'Lump'],
  ['Die Kapelle', 'Rindfleischetikettierungsüberwachung'],
  ['Алла Пугачёва', 'Миллион алых роз'],
];

export interface PreviewCell {
  /**
   * Null marks the free square; song squares carry a text id.
   */
  id: string | null;
  artist: string;
  title: string;
}

const previewCard = (cardNumber: number, songs: readonly Song[], size: number, freeSquare: boolean) => {
  const centre = Math.floor(size / 2);
  let next = 0;
  const cellAt = (row: number, column: number): PreviewCell => {
    if (freeSquare && row === centre && column === centre) return { id: null, title: 'FREE', artist: '' };
    // The counter moves only for song squares, so the free square uses up no song. The remainder
    // wraps to the start of a list that is too short, and an empty list gives blank texts.
    const [artist = '', title = ''] = songs[next++ % songs.length] ?? [];
    // The card number keeps ids distinct across the two cards, which share rows and columns.
    return { id: `preview-${cardNumber}-${row}-${column}`, artist, title };
  };
  const places = [...Array(size).keys()];
  return { cardNumber, grid: places.map((row) => places.map((column) => cellAt(row, column))) };
};

/** Two sample cards: one of ordinary songs, and one with a large number that begins with the hard ones. */
export const previewCards = (gridType: string) => {
  // Any type other than '4x4' gives five rows, so an unknown one becomes a plain 5x5 card.
  const size = gridType === '4x4' ? 4 : 5;
  const freeSquare = gridType === '5x5-free';
  return [
    previewCard(1, PREVIEW_SONGS, size, freeSquare),
    previewCard(100, [...PREVIEW_STRESS, ...PREVIEW_SONGS], size, freeSquare),
  ];
};
