/** Ready-made themes from the web. Only a theme of the last list is installed, from an address that is made here. */
import type { HeldThemeFile, Themed } from '../../lib/common/themes/answers.ts';
import type { LibraryListAnswer, ThemeLibraryList } from '../../lib/common/themes/library.ts';
import {
  cleanLibrary,
  fetchCapped,
  LibraryAnswered,
  previewUrls,
  themeFileUrl,
} from '../../lib/themes/theme-library.ts';
import { MAX_THEME_FILE_BYTES, parseForeignJson } from '../../lib/vendor/card-theme/index.ts';
import { config } from '../configuration/index.ts';
import { holdThemeFile } from './held-files.ts';

const MAX_LIST_BYTES = 2 * 1024 * 1024;
const LIBRARY_LIST_TIMEOUT_MS = 20_000;
/**
 * A theme file gets two minutes, six times as long as the list.
 */
const LIBRARY_FILE_TIMEOUT_MS = 120_000;

const LIBRARY_OFFLINE = 'The Card Themes Library could not be reached. Check this computer is online and try again.';
const LIBRARY_UNREADABLE =
  'The Card Themes Library sent something this app cannot read. Try again later, and tell Tavelo support if it keeps happening.';

/** The last list that could be read. */
let themeLibraryList: ThemeLibraryList | null = null;

/**
 * Leaves exactly one slash at the end, whether the setting has none or several, so a file name can
 * be appended directly.
 */
const libraryUrl = () => config.LIBRARY_BASE_URL.replace(/\/*$/, '/');

const download = (address: string, most: number, timeoutMs: number) => fetchCapped(fetch, address, most, timeoutMs);

const textIn = (bytes: Uint8Array) => new TextDecoder().decode(bytes);

export const listOnlineThemes = async (): Promise<LibraryListAnswer> => {
  const base = libraryUrl();
  try {
    const list = cleanLibrary(
      await download(`${base}library.json`, MAX_LIST_BYTES, LIBRARY_LIST_TIMEOUT_MS).then((bytes) => {
        // Only the parsing is wrapped, so a failed download keeps its own error type for the outer
        // catch.
        try {
          return parseForeignJson(textIn(bytes));
        } catch (error) {
          // Bytes did arrive, so this must count as an answer. A plain error would be reported as
          // LIBRARY_OFFLINE and send the host to check a connection that works.
          throw new LibraryAnswered('the list is not JSON', { cause: error });
        }
      }),
    );
    // Replaced only after the new list was read and cleaned. A failed refresh keeps the earlier
    // list, and its themes can still be installed.
    themeLibraryList = list;
    // The preview addresses go into the answer alone; the remembered list stays without them.
    return {
      success: true,
      ...list,
      themes: list.themes.map((theme) => ({ ...theme, previews: previewUrls(base, theme) })),
    };
  } catch (error) {
    console.error('themes-library-list:', error);
    return { success: false, message: error instanceof LibraryAnswered ? LIBRARY_UNREADABLE : LIBRARY_OFFLINE };
  }
};

export const installOnlineTheme = async (id: string): Promise<Themed<HeldThemeFile>> => {
  // Before a list has been read there is nothing to search, so every id gets the same refusal as
  // an unknown one.
  const theme = themeLibraryList?.themes.find((listed) => listed.id === id);
  if (!theme) {
    return {
      success: false,
      message: 'That theme is no longer in the library. Close the library and open it again.',
    };
  }
  let text: string;
  try {
    text = textIn(await download(themeFileUrl(libraryUrl(), theme), MAX_THEME_FILE_BYTES, LIBRARY_FILE_TIMEOUT_MS));
  } catch (error) {
    console.error('themes-library-install:', error);
    const message =
      error instanceof LibraryAnswered
        ? `The Card Themes Library could not supply "${theme.name}". Try again later, and tell Tavelo support if it keeps happening.`
        : `"${theme.name}" could not be downloaded. Check this computer is online and try again.`;
    return { success: false, message };
  }
  // Nothing is stored in the library yet. The page gets a token and has to call finishImport with
  // it before the held text expires or is pushed out by newer files.
  const held = holdThemeFile(text);
  return held.success ? held : { ...held, message: `"${theme.name}" could not be installed: ${held.message}` };
};
