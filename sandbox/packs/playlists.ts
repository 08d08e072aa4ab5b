/** What the content pack offers: songs that nobody owns, as far as the songs go. The recordings a host finds by themselves. */
import type { PackPlaylist } from '../../lib/common/packs/pack.ts';

/**
 * The songs are kept apart from what the catalogue shows: the catalogue route copies slug, name
 * and description one by one, so the list of songs does not go out with them.
 */
export interface PackedPlaylist extends PackPlaylist {
  /**
   * The order counts: the plain download takes the first 16, so songs at the end come with the
   * extension alone.
   */
  readonly songs: readonly { readonly artist: string; readonly title: string }[];
}

/**
 * Reads a compact list with one line for each artist: the name, a colon, then the titles with
 * commas between them. Trimming and splitting on the line break together with the spaces around it
 * drop the indentation of the literals below. "Antonio Vivaldi: Spring, Winter" becomes two songs
 * of the same artist.
 */
const playlist = (slug: string, name: string, description: string, songs: string): PackedPlaylist => ({
  slug,
  name,
  description,
  songs: songs
    .trim()
    .split(/\s*\n\s*/)
    .flatMap((line) => {
      // Only the first two parts are used, so a title with a colon and a space in it would be cut
      // short there, and one with a comma and a space would become two songs. A line without a
      // colon gives one song with an empty title.
      const [artist = '', titles = ''] = line.split(': ');
      return titles.split(', ').map((title) => ({ artist, title }));
    }),
});

/**
 * A slug is what the records keep of a choice and what a download asks for. Rename one that was
 * chosen, and it still uses up a pick but its download answers 404. Each list has 18 songs; with
 * fewer than 16, the plain download could not fill a card of 4 × 4 different songs. Artist and
 * title also become file names, so keep out characters that file systems refuse, such as slashes
 * and question marks. The name of a playlist goes into a quoted header, which a double quote would
 * end early.
 */
export const PACKED_PLAYLISTS: readonly PackedPlaylist[] = [
  playlist(
    'sea-shanties',
    'Sea Shanties',
    'Loud choruses for a harbour crowd.',
    `Traditional: Drunken Sailor, Leave Her Johnny, Haul Away Joe, Blow the Man Down, Spanish Ladies, South Australia, Santiana
     Traditional: Roll the Old Chariot, Randy Dandy Oh, The Mermaid, Shenandoah, Bully in the Alley, Paddy Lay Back
     Traditional: Fire Marengo, Pay Me My Money Down, John Kanaka, Essequibo River, Maggie May`,
  ),
  playlist(
    'carol-night',
    'Carol Night',
    'For the last weeks of the year.',
    `Traditional: Deck the Halls, God Rest Ye Merry Gentlemen, The First Noel, We Wish You a Merry Christmas, The Holly and the Ivy
     Traditional: I Saw Three Ships, Coventry Carol, O Come All Ye Faithful, The Twelve Days of Christmas, Gaudete
     Franz Xaver Gruber: Silent Night
     James Pierpont: Jingle Bells
     Adolphe Adam: O Holy Night
     Felix Mendelssohn: Hark the Herald Angels Sing
     Lowell Mason: Joy to the World
     John Henry Hopkins: We Three Kings
     Gustav Holst: In the Bleak Midwinter
     Ernst Anschutz: O Christmas Tree`,
  ),
  playlist(
    'campfire-songs',
    'Campfire Songs',
    'Everybody knows the first verse.',
    `Traditional: Clementine, She'll Be Coming Round the Mountain, Red River Valley, Kumbaya, Michael Row the Boat Ashore
     Traditional: When the Saints Go Marching In, Down by the Riverside, Amazing Grace, Home on the Range, Loch Lomond
     Traditional: House of the Rising Sun, Tom Dooley, Scarborough Fair, Molly Malone, The Wild Rover
     Stephen Foster: Oh! Susanna, Camptown Races, Beautiful Dreamer`,
  ),
  playlist(
    'classical-hits',
    'Classical Hits',
    'Melodies that play in every lift.',
    `Ludwig van Beethoven: Ode to Joy, Für Elise, Moonlight Sonata
     Wolfgang Amadeus Mozart: Eine kleine Nachtmusik, Turkish March
     Edvard Grieg: Morning Mood, In the Hall of the Mountain King
     Pyotr Ilyich Tchaikovsky: Swan Lake, Dance of the Sugar Plum Fairy
     Johann Strauss: The Blue Danube, Radetzky March
     Antonio Vivaldi: Spring, Winter
     Johann Pachelbel: Canon in D
     Georges Bizet: Habanera
     Jacques Offenbach: Can-Can
     Richard Wagner: Ride of the Valkyries
     Gioachino Rossini: William Tell Overture`,
  ),
  playlist(
    'music-hall',
    'Music Hall',
    'Singalongs of the gaslight years.',
    `Harry Dacre: Daisy Bell
     Charles Coborn: Two Lovely Black Eyes, The Man Who Broke the Bank at Monte Carlo
     Marie Lloyd: Oh! Mr Porter, My Old Man, The Boy I Love Is Up in the Gallery
     Vesta Victoria: Daddy Wouldn't Buy Me a Bow Wow, Waiting at the Church
     Harry Champion: Any Old Iron, Boiled Beef and Carrots
     Florrie Forde: Down at the Old Bull and Bush, Has Anybody Here Seen Kelly
     Lottie Collins: Ta-ra-ra Boom-de-ay
     Albert Chevalier: My Old Dutch, Knocked 'em in the Old Kent Road
     George Leybourne: Champagne Charlie, The Daring Young Man on the Flying Trapeze
     Gus Elen: If It Wasn't for the Houses in Between`,
  ),
  playlist(
    'kids-matinee',
    'Kids Matinee',
    'Afternoon games with small players.',
    `Traditional: Twinkle Twinkle Little Star, Old MacDonald, Frère Jacques, London Bridge, Row Row Row Your Boat
     Traditional: Mary Had a Little Lamb, Pop Goes the Weasel, This Old Man, Hickory Dickory Dock, Baa Baa Black Sheep
     Traditional: Humpty Dumpty, Itsy Bitsy Spider, The Wheels on the Bus, Hot Cross Buns, Oranges and Lemons
     Traditional: Ring a Ring o' Roses, Three Blind Mice, Sing a Song of Sixpence`,
  ),
];
