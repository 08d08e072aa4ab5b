/** The colours of the small picture beside a theme's name. */
export interface ThemeSwatch {
  card: string;
  cell: string;
  grid: string;
  title: string;
  artist: string;
}

/** A theme as lists show it. The built-in one stands first and has no time of change. */
export interface ThemeListEntry {
  id: string;
  name: string;
  builtIn: boolean;
  /** New card PDFs print with it. */
  isDefault: boolean;
  /** Phones are sent it now. */
  inUse: boolean;
  hasDigital: boolean;
  /** Milliseconds since 1970. */
  updatedAt: number | null;
  swatch: ThemeSwatch;
  /** Page, square, title, marked square and button of the phone card. */
  phoneSwatch: string[];
}

export interface ThemeList {
  defaultThemeId: string;
  activeDigitalId: string;
  /** The ready-made designer themes have not been added yet. */
  designerThemesAvailable: boolean;
  designerThemeNames: readonly string[];
  phoneFonts: readonly string[];
  themes: ThemeListEntry[];
}

/** The font families that a theme can name on this computer. */
export type FontListAnswer =
  { success: true; families: string[] } | { success: false; families: string[]; message: string };
