import type { FontListAnswer, ThemeListAnswer } from '../themes/list.ts';
import { as, type LaterRequest, request } from './define.ts';

/** Card themes, for paper and for phones. */
export const themes = {
  list: request('themes-list', as<() => ThemeListAnswer>()),
  get: request('themes-get', as<LaterRequest>()),
  duplicate: request('themes-duplicate', as<LaterRequest>()),
  remove: request('themes-delete', as<LaterRequest>()),
  addDesigner: request('themes-add-designer', as<LaterRequest>()),
  exportPictures: request('themes-export-pictures', as<LaterRequest>()),
  exportFile: request('themes-export', as<LaterRequest>()),
  importFile: request('themes-import', as<LaterRequest>()),
  importFinish: request('themes-import-finish', as<LaterRequest>()),
  libraryList: request('themes-library-list', as<LaterRequest>()),
  libraryInstall: request('themes-library-install', as<LaterRequest>()),
  previewPlaylists: request('themes-preview-playlists', as<LaterRequest>()),
  savePrint: request('themes-save-print', as<LaterRequest>()),
  setDefault: request('themes-set-default', as<LaterRequest>()),
  pickPrintImage: request('themes-pick-print-image', as<LaterRequest>()),
  stagePrintImage: request('themes-stage-print-image', as<LaterRequest>()),
  listFonts: request('themes-list-fonts', as<() => FontListAnswer>()),
  renderPreview: request('themes-render-preview', as<LaterRequest>()),
  saveDigital: request('themes-save-digital', as<LaterRequest>()),
  setActive: request('themes-set-active', as<LaterRequest>()),
  pickPhonePicture: request('themes-pick-phone-picture', as<LaterRequest>()),
  matchPaper: request('themes-match-paper', as<LaterRequest>()),
  checkDigital: request('themes-check-digital', as<LaterRequest>()),
  previewPhoneCard: request('themes-preview-phone-card', as<LaterRequest>()),
  cardLogo: request('themes-card-logo', as<LaterRequest>()),
  /** The card logo, as long as phones have no small copy of it. */
  phoneLogoWanted: request('phone-logo-wanted', as<() => { key: string; bytes: Uint8Array } | null>()),
  /** Null for a logo of which no copy could be made. */
  phoneLogoStore: request(
    'phone-logo-store',
    as<(copy: { key: string; bytes: Uint8Array | null }) => { success: boolean }>(),
  ),
  resendPictures: request('digital-resend-pictures', as<() => { success: boolean }>()),
};
