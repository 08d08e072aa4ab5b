/** A video for the venue screen before the game. Switches are 0 or 1. */
export interface Promo {
  id: string;
  name: string;
  /** The full path of the file. */
  filePath: string;
  autoPlay: number;
  autoLoop: number;
}
