/**
 * Tunes that everybody knows and nobody owns: folk songs, and composers who are long dead. A letter is a note, small ones lie
 * an octave higher, as do those with "'"; "," is an octave lower, "^" a sharp, "_" a flat, "z" a rest. The number after a note
 * is its length.
 */
export interface Tune {
  /**
   * Comes first in the file name, as "Artist - Title.mp4", but is cut off again for the track's
   * address. Two tunes with one title would therefore share an address even if their artists
   * differ.
   */
  readonly artist: string;
  /**
   * Has to stay unique once accents, case and punctuation are gone: "Oh! Susanna" is fetched as
   * "oh-susanna.mp4". A " - " inside a title would cut off what stands before it, and a slash
   * would turn the file name into a path.
   */
  readonly title: string;
  /** How many notes of length 1 fit into a minute. */
  readonly pace: number;
  /**
   * Read by readNotes in a fixed order: sharp or flat, letter, octave mark, length. "^G2" is 7 + 1
   * = 8 semitones above middle C for 2 units, "c'2" is 0 + 12 + 12 = 24, and "B,2" is 11 - 12 =
   * -1. Without a number the length is 1, so "E3DD4" lasts 3 + 1 + 4 = 8. A sharp or flat holds
   * for its own note only. Spaces, line breaks and unknown characters are skipped silently. At
   * least one length must be above zero, or play would never reach its end.
   */
  readonly notes: string;
}

/**
 * Three of the four arguments are strings, so the compiler does not notice when two of them change
 * places. The pace turns lengths into time: at 280, a note of length 2 lasts 2 * 60 / 280, about
 * 0.43 seconds.
 */
const tune = (artist: string, title: string, pace: number, notes: string): Tune => ({ artist, title, pace, notes });

/**
 * The place in the list sets the colour of the film: index / 24, so the seventh tune gets hue 6 /
 * 24 = 0.25, and adding a tune shifts the hues of others. It does not set the order of the track
 * list, which is sorted by file name. The text of this file is part of the digest that names the
 * songs' folder, so any edit here, even to a comment, has all songs made anew.
 */
export const TUNES: readonly Tune[] = [
  tune(
    'Ludwig van Beethoven',
    'Ode to Joy',
    280,
    `E2E2F2G2 G2F2E2D2 C2C2D2E2 E3DD4 E2E2F2G2 G2F2E2D2 C2C2D2E2 D3CC4
     D2D2E2C2 D2EFE2C2 D2EFE2D2 C2D2G,4 E2E2F2G2 G2F2E2D2 C2C2D2E2 D3CC4`,
  ),
  tune(
    'Ludwig van Beethoven',
    'Für Elise',
    320,
    `e^de^deBdc A2zCEA B2zE^GB c2zEe^d e^deBdc A2zCEA B2zEcB A4z2 Bcd e3Gfe d3Fed c3Edc B2zEe2 z2`,
  ),
  tune(
    'Wolfgang Amadeus Mozart',
    'Eine kleine Nachtmusik',
    290,
    `c2zG c2zG cGce g2z2 f2zd f2zd fdBd G2z2 c4cedc cBB2 BdfB dcc2 cedc cBB2 BdfB c2c2 c2z2`,
  ),
  tune(
    'Antonio Vivaldi',
    'Spring',
    240,
    `C2 E2E2E2DC G6GF E2E2E2DC G6GF E2FGF2E2 D4z2C2 E2E2E2DC G6GF E2E2E2DC G6GF E2FGF2E2 D4z2
     G2 AGF2 G2AGc2 B2 c2 BAG2 FEF2 E2D2 C6`,
  ),
  tune(
    'Johann Strauss',
    'The Blue Danube',
    360,
    `C2 C2E2G2 G4g2 g4e2 e4C2 C2E2G2 G4g2 g4f2 f4B,2 B,2D2A2 A4a2 a4f2 f4B,2 B,2D2A2 A4a2 a4e2 e4C2
     C2E2G2 c4c'2 c'4g2 g4C2 C2E2G2 c4c'2 c'4a2 a4D2 D2F2A2 A8 ^F2G2 e8 c2E2 E4D2 A4G2 C6`,
  ),
  tune(
    'Jacques Offenbach',
    'Can-Can',
    520,
    `C8 DFED G4G4 GAEF D4D4 DFED CcBA GFED C8 DFED G4G4 GAEF D4D4 DFED CGDE C4C4
     c8 cBAG FEDC BAGF EDCB, A,B,CD EFGA G4G4`,
  ),
  tune(
    'Gioachino Rossini',
    'William Tell Overture',
    460,
    `GGG2 GGG2 GGc2d2e2 GGG2 GGc2 eed2B2G2 GGG2 GGG2 GGc2d2e2 ceg4 fed2c2e2c2
     EEE2 EEE2 EEA2B2c2 EEE2 EEA2 ccB2^G2E2 EEE2 EEE2 EEA2B2c2 ABc4 BAG2`,
  ),
  tune(
    'Edvard Grieg',
    'In the Hall of the Mountain King',
    300,
    `A,B,CD ECE2 ^DB,^D2 D_B,D2 A,B,CD ECEA GECE G4 A,B,CD ECE2 ^DB,^D2 D_B,D2 A,B,CD ECEA GECE G4
     E^F^GA B^GB2 c^Gc2 B^GB2 E^F^GA B^GB2 c^Gc2 B4`,
  ),
  tune(
    'Pyotr Ilyich Tchaikovsky',
    'Swan Lake',
    230,
    `e8 ABcd e6ce6c e6AcAFcA8 z2dcB e8 ABcd e6ce6c e6AcAFcA8 z4
     B2c2d2 e2f2 g4f2e2 f2g2 a4g2f2 g2a2 b4 e2 b2 e'6`,
  ),
  tune(
    'Johannes Brahms',
    'Lullaby',
    190,
    `EE G4EE G4EG c2B3A A2G2DE F2D2DE F4DF BAG2B2 c4CC c4AF G4EC F2G2A2 G4CC c4AF G4EC F2E2D2 C6`,
  ),
  tune(
    'Franz Xaver Gruber',
    'Silent Night',
    200,
    `G3AG2 E6 G3AG2 E6 d4d2 B6 c4c2 G6 A4A2 c3BA2 G3AG2 E6 A4A2 c3BA2 G3AG2 E6 d4d2 f3dB2 c6 e6 c2G2E2 G3FD2 C8`,
  ),
  tune(
    'Stephen Foster',
    'Oh! Susanna',
    400,
    `CD E2G2G3A G2E2C3D E2E2D2C2 D6CD E2G2G3A G2E2C3D E2E2D2D2 C8 F4F4 A2A4A2 G2G2E2C2 D6CD
     E2G2G3A G2E2C3D E2E2D2D2 C6`,
  ),
  tune(
    'Stephen Foster',
    'Camptown Races',
    400,
    `G2G2E2G2 A2G2E4 E2D6 E2D6 G2G2E2G2 A2G2E4 D3ED4 C8 C3CE2G2 c8 A3Ac2A2 G6EF G2G2E2E2 GGA2GGE2 D2EFE2DD C8`,
  ),
  tune(
    'James Pierpont',
    'Jingle Bells',
    400,
    `E2E2E4 E2E2E4 E2G2C3D E8 F2F2F3F F2E2E2EE E2D2D2E2 D4G4 E2E2E4 E2E2E4 E2G2C3D E8 F2F2F3F F2E2E2EE G2G2F2D2 C8`,
  ),
  tune(
    'Traditional',
    'When the Saints Go Marching In',
    420,
    `z2C2E2F2 G8 z2C2E2F2 G8 z2C2E2F2 G4E4 C4E4 D8 z2E2E2D2 C6C2 E4G2G2 F8 z2E2F2 G4E4 C4D4 C8`,
  ),
  tune(
    'Traditional',
    'Amazing Grace',
    170,
    `G,2 C4EC E4D2 C4A,2 G,4G,2 C4EC E4D2 G8 E2 G4EC E4D2 C4A,2 G,4G,2 C4EC E4D2 C8`,
  ),
  tune(
    'Traditional',
    'Auld Lang Syne',
    240,
    `G,2 C3CC2E2 D3CD2E2 C3CE2G2 A6A2 G3EE2C2 D3CD2E2 C3A,A,2G,2 C6
     A2 G3EE2C2 D3CD2A2 G3EE2G2 A6c2 G3EE2C2 D3CD2E2 C3A,A,2G,2 C6`,
  ),
  tune(
    'Traditional',
    'Greensleeves',
    260,
    `A2 c4d2 e3fe2 d4B2 G3AB2 c4A2 A3^GA2 B4^G2 E4A2 c4d2 e3fe2 d4B2 G3AB2 c3BA2 ^G3^F^G2 A10
     g6 g3^fe2 d4B2 G3AB2 c4A2 A3^GA2 B4^G2 E6 g6 g3^fe2 d4B2 G3AB2 c3BA2 ^G3^F^G2 A10`,
  ),
  tune(
    'Traditional',
    'Scarborough Fair',
    260,
    `A4A2 e4e2 B3cB2 A8 e2g2 a4g2 e2^f2d2 e8 z2a2 a4a2 g4e2 e2d2c2 B2G4 A4e2 d4c2 B2A2G2 A10`,
  ),
  tune(
    'Traditional',
    'Danny Boy',
    230,
    `B,2C2D2 E6D2 E2A2G2E2 D2C2A,6 C2E2F2 G6A2 G2E2C2E2 D10 B,2C2D2 E6D2 E2A2G2E2 D2C2A,6 B,2C2D2 E6F2 E2D2C2D2 C10
     G2A2B2 c6B2 B2A2G2A2 G2E2C6 G2A2B2 c6B2 B2A2G2E2 D10 G2G2G2 e6d2 d2c2A2c2 G2E2C6 B,2C2D2 E2A2G2E2 D2C2A,2B,2 C10`,
  ),
  tune(
    'Traditional',
    'Yankee Doodle',
    440,
    `C2C2D2E2 C2E2D2G,2 C2C2D2E2 C4B,4 C2C2D2E2 F2E2D2C2 B,2G,2A,2B,2 C4C4
     A,3B,A,2G,2 A,2B,2C4 G,3A,G,2F,2 E,4G,4 A,3B,A,2G,2 A,2B,2C2A,2 G,2C2B,2D2 C4C4`,
  ),
  tune(
    'Traditional',
    'Drunken Sailor',
    420,
    `e2eee2ee e2A2c2e2 d2ddd2dd d2G2B2d2 e2eee2ee e2^f2g2a2 g2e2d2B2 A4A4
     e4e4 e2A2c2e2 d4d4 d2G2B2d2 e4e4 e2^f2g2a2 g2e2d2B2 A4A4`,
  ),
  tune(
    'Traditional',
    'Korobeiniki',
    440,
    `e4B2c2 d4c2B2 A4A2c2 e4d2c2 B6c2 d4e4 c4A4 A8 z2d4f2 a4g2f2 e6c2 e4d2c2 B4B2c2 d4e4 c4A4 A8`,
  ),
  tune(
    'Traditional',
    'La Cucaracha',
    360,
    `G,G,G, C3E3 G,G,G, C3E6 z C2C B,B,A,A, G,6 z G,G,G, B,3D3 G,G,G, B,3D6 z G2AG FED C6 z3`,
  ),
];
