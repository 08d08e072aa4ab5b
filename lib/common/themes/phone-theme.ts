/** A picture of a theme is named by its version alone; the phone fetches it from where the page came from. */
type PictureVersion = string | null;

interface Backdrop {
  bg: string;
  bgOpacity: number;
  image: PictureVersion;
  imageOpacity: number;
  imageFit: 'cover' | 'contain';
}

/** A card theme as phones are sent it: colours as "#rrggbb", sizes in pixels. */
export interface PhoneThemeMessage {
  v: 1;
  logo: { image: PictureVersion };
  page: Backdrop;
  card: Backdrop;
  button: { bg: string; fg: string };
  cell: { fg: string; bg: string; bgOpacity: number };
  marked: { bg: string; bgOpacity: number; fg: string; border: boolean; borderColor: string; radius: number };
  /** A size of 0 is the page's own. */
  title: { family: string; color: string; size: number; bold: boolean; upper: boolean };
  fit: { mode: 'shrink' | 'max' };
  header: { family: string; color: string; size: number; bold: boolean };
  grid: { color: string; width: number };
  free: { bg: string; fg: string };
  win: { bg: string; bgOpacity: number; fg: string };
  next: { color: string };
  doubles: { bg: string; bgOpacity: number; fg: string };
}
