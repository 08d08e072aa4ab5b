/** What the core answers the theme editors. */
import type { CardTheme, DigitalHalf, PrintImageSlot } from '../../vendor/card-theme/index.ts';

/** The phone pictures of a theme by what they are for. */
export type PhonePictures<Picture> = { [Role in 'page' | 'card' | 'logo']?: Picture };

/** A refusal in the host's words. */
export type Refused = { success: false; message: string; cancelled?: undefined };
export type Cancelled = { success: false; cancelled: true; message?: undefined };

/** Every answer tells which theme phones are sent now, and whether there is a game in which they saw the change. */
export type Themed<Result> =
  | ({ success: true; inPlayId: string; digitalRunning: boolean; message?: undefined; cancelled?: undefined } & Result)
  | Refused;

export interface ShownPicture {
  dataUrl: string;
  bytes: number;
}

/** One theme for both editors; the built-in one can only be looked at. */
export interface OpenedTheme {
  theme: CardTheme;
  builtIn: boolean;
  phone: {
    hasDigital: boolean;
    inUse: boolean;
    digital: DigitalHalf;
    background: ShownPicture | null;
    cardBackground: ShownPicture | null;
    logo: ShownPicture | null;
  };
}

export interface PrintSave {
  theme: CardTheme;
  /** The slots whose newly picked picture is kept. */
  pendingImages: readonly PrintImageSlot[];
}

export interface DigitalSave {
  id: string;
  name?: string;
  digital?: DigitalHalf;
  /** A WebP to keep, null to take the picture away; left out, it stays. */
  pictures?: PhonePictures<Uint8Array | null>;
}

/** A theme file that waits for the pictures a page is to make of its own. */
export interface HeldThemeFile {
  token: string;
  name: string;
  pictures: { [Slot in PrintImageSlot]?: Uint8Array };
  phonePictures: PhonePictures<Uint8Array>;
}

export interface ThemeFileFinish {
  token: string;
  pictures: { [Slot in PrintImageSlot]?: Uint8Array };
  phonePictures: PhonePictures<Uint8Array>;
}

export type PickedPicture =
  { success: true; picture: Uint8Array; message?: undefined; cancelled?: undefined } | Refused | Cancelled;

export type GridType = '4x4' | '5x5' | '5x5-free';

/** A playlist whose own cards a preview can show. */
export interface PreviewPlaylist {
  id: string;
  name: string;
  gridType: GridType;
  cardCount: number;
}

export interface PreviewRequest {
  theme: CardTheme;
  gridType?: GridType;
  pendingImages?: readonly PrintImageSlot[];
  playlistId?: string | null;
  /** Of the asking page, whose content rules hold in the preview's frame too. */
  nonce?: string;
  /** The parts that the page still has of the preview before. */
  held?: readonly string[];
}

export type PreviewAnswer =
  | {
      success: true;
      /** The very page that is printed, which posts how its text fits. Its fonts and pictures are only named in it. */
      html: string;
      /** Those that the page does not hold yet, by name. */
      parts: Readonly<Record<string, Uint8Array>>;
      warnings: string[];
      /** It shows cards of the playlist, not samples. */
      ownCards: boolean;
      gridType: GridType;
      message?: undefined;
    }
  | Refused;

export interface PhoneCardPreview {
  gridType: GridType;
  card: { title: string; free: boolean }[][];
}

/** What carried a theme over, or could not, in the host's words. */
export type ExportedTheme =
  { success: true; problems: string[]; message?: undefined; cancelled?: undefined } | Refused | Cancelled;
