import type { CardTheme, DigitalHalf, PrintImageSlot } from '../../vendor/card-theme/index.ts';
import type {
  Cancelled,
  DigitalSave,
  ExportedTheme,
  HeldThemeFile,
  OpenedTheme,
  PhoneCardPreview,
  PhonePictures,
  PickedPicture,
  PreviewAnswer,
  PreviewPlaylist,
  PreviewRequest,
  PrintSave,
  Themed,
  ThemeFileFinish,
} from '../themes/answers.ts';
import type { LibraryListAnswer } from '../themes/library.ts';
import type { FontListAnswer, ThemeList } from '../themes/list.ts';
import { as, request } from './define.ts';

/** Card themes, for paper and for phones. */
export const themes = {
  list: request('themes-list', as<() => Themed<ThemeList>>()),
  /** The built-in theme for no id. Paper pictures that were picked for it and never saved are thrown away. */
  get: request('themes-get', as<(id?: string | null) => Themed<OpenedTheme>>()),
  duplicate: request(
    'themes-duplicate',
    as<(source?: { id?: string; name?: string }) => Themed<{ theme: CardTheme }>>(),
  ),
  remove: request('themes-delete', as<(id: string) => Themed<object>>()),
  addDesigner: request('themes-add-designer', as<() => Themed<{ added: string[]; skipped: string[] }>>()),
  /** The phone pictures of a theme, to be sent back as PNG or JPEG with `exportFile`. */
  exportPictures: request(
    'themes-export-pictures',
    as<(id?: string) => Themed<{ pictures: PhonePictures<Uint8Array> }>>(),
  ),
  exportFile: request(
    'themes-export',
    as<(theme: { id?: string; phonePictures?: PhonePictures<Uint8Array> }) => ExportedTheme>(),
  ),
  importFile: request('themes-import', as<() => Themed<HeldThemeFile> | Cancelled>()),
  importFinish: request(
    'themes-import-finish',
    as<(file: ThemeFileFinish) => Themed<{ theme: CardTheme; problems: string[] }>>(),
  ),
  libraryList: request('themes-library-list', as<() => LibraryListAnswer>()),
  libraryInstall: request('themes-library-install', as<(id: string) => Themed<HeldThemeFile>>()),
  previewPlaylists: request('themes-preview-playlists', as<() => PreviewPlaylist[]>()),
  savePrint: request('themes-save-print', as<(save: PrintSave) => Themed<{ theme: CardTheme }>>()),
  setDefault: request('themes-set-default', as<(id: string) => Themed<object>>()),
  pickPrintImage: request('themes-pick-print-image', as<() => PickedPicture>()),
  stagePrintImage: request(
    'themes-stage-print-image',
    as<(picture: { themeId: string; slot: PrintImageSlot; bytes: Uint8Array }) => Themed<{ slot: PrintImageSlot }>>(),
  ),
  listFonts: request('themes-list-fonts', as<() => FontListAnswer>()),
  renderPreview: request('themes-render-preview', as<(preview: PreviewRequest) => PreviewAnswer>()),
  saveDigital: request('themes-save-digital', as<(save: DigitalSave) => Themed<{ changedPicture: boolean }>>()),
  setActive: request('themes-set-active', as<(id: string) => Themed<object>>()),
  pickPhonePicture: request('themes-pick-phone-picture', as<() => PickedPicture>()),
  matchPaper: request(
    'themes-match-paper',
    as<
      (id: string) => Themed<{
        digital: DigitalHalf;
        pictures: { page: Uint8Array | null; card: null; logo: Uint8Array | null };
      }>
    >(),
  ),
  /** What in a phone half would be hard to read. */
  checkDigital: request('themes-check-digital', as<(digital: DigitalHalf) => string[]>()),
  previewPhoneCard: request('themes-preview-phone-card', as<(playlistId: string) => PhoneCardPreview | null>()),
  /** The card logo as phones see it, as a data address. */
  cardLogo: request('themes-card-logo', as<() => string | null>()),
  /** The card logo, as long as phones have no small copy of it. */
  phoneLogoWanted: request('phone-logo-wanted', as<() => { key: string; bytes: Uint8Array } | null>()),
  /** Null for a logo of which no copy could be made. */
  phoneLogoStore: request(
    'phone-logo-store',
    as<(copy: { key: string; bytes: Uint8Array | null }) => { success: boolean }>(),
  ),
  resendPictures: request('digital-resend-pictures', as<() => { success: boolean }>()),
};
