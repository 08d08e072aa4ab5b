/*
 * Connects the channels that pages call to the modules that make, store, preview and print cards.
 * Handlers mostly unpack their arguments and pass them on; where the host has to be asked
 * something, the caller's window is bound in, so that boxes appear over the page that made the
 * request. The modules that draw previews and PDFs are imported inside their handlers, so
 * registering does not load them. The choice of PDF renderer is made during registration and
 * shared by later exports.
 */
import { cardPdfRenderer } from '../../lib/cards/card-print.ts';
import { envConfig } from '../configuration/index.ts';
import { updatePlaylistGrid } from '../library/index.ts';
import { type Caller, chooseSaveFile, handle, openPrintBrowser, push, showMessageBox } from '../shell/index.ts';
import { cardByNumber } from './card-by-number.ts';
import type { ExportHost } from './export-host.ts';
import { playlistsWithCards } from './playlists.ts';
import { replaceDeck } from './replace-deck.ts';
import { cardSettings, saveCardSettings } from './settings.ts';

export { currentSongTexts, withCurrentSongText, withCurrentSongTextAll } from './current-songs.ts';
export { generateCardsForPlaylist } from './generate.ts';
export { cardHtmlAssets } from './page-assets.ts';

/** Looked up in the environment first, then in the env files. */
const settingOf = (key: string) => process.env[key] || envConfig[key] || '';

/**
 * Ties an export to one window, so that the export code can ask, report its stage and open a print
 * window without knowing the shell.
 */
const exportHostOf = ({ window }: Caller): ExportHost => ({
  ask: (box) => showMessageBox(window, box),
  chooseSaveFile: (chooser) => chooseSaveFile(window, chooser),
  showStage: (stage) => push(window, 'pdf-export-stage', stage),
  openPrintWindow: async () => {
    // Shows the offer of the older renderer on a computer where this one works.
    if (settingOf('TAVELO_PDF_TEST_FAIL') === '1') {
      // The switch is read at each opening of a print window, unlike the renderer, which is
      // settled at registration.
      throw new Error('The test switch TAVELO_PDF_TEST_FAIL=1 is on, so the new renderer failed on purpose.');
    }
    return openPrintBrowser();
  },
});

/** What draws a card page is large, and most nights need none of it. */
const themePreviews = () => import('./theme-previews.ts');

export const registerCards = () => {
  handle('themes-preview-playlists', async () => (await themePreviews()).previewPlaylists());
  handle('themes-render-preview', async (_caller, preview) => (await themePreviews()).renderThemePreview(preview));
  handle('themes-preview-phone-card', async (_caller, playlistId) =>
    (await themePreviews()).previewPhoneCard(playlistId),
  );
  handle('themes-card-logo', async () => (await themePreviews()).cardLogoForPhones());
  // Read once and kept in the closure of `create-pdf`: a changed setting takes effect when the
  // handlers are registered again.
  const renderer = cardPdfRenderer({ TAVELO_PDF_RENDERER: settingOf('TAVELO_PDF_RENDERER') });
  console.log(`Card PDFs are made by the ${renderer} renderer`);
  handle('get-card-generation-settings', cardSettings);
  handle('update-card-generation-settings', (_caller, settings) => saveCardSettings(settings));
  handle('get-playlists-with-cards', playlistsWithCards);
  handle('update-playlist-grid', (_caller, { playlistId, gridSize, hasFreeSpace }) =>
    updatePlaylistGrid(playlistId, gridSize, hasFreeSpace),
  );
  handle('generate-cards', ({ window }, deck) => replaceDeck((box) => showMessageBox(window, box), deck));
  handle('get-card-by-number', (_caller, { playlistId, cardNumber }) => cardByNumber(playlistId, cardNumber));
  handle('create-pdf', async (caller, playlistId, themeId) => {
    // What reads and draws fonts is large, and most nights need none of it.
    const { createPdf } = await import('./create-pdf.ts');
    // The theme comes from the page unchecked, so anything but a string counts as no theme given.
    return createPdf(exportHostOf(caller), renderer, playlistId, typeof themeId === 'string' ? themeId : undefined);
  });
};
