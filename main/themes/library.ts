/*
 * Shapes the stored themes for display: list gives a summary of each, get gives one in full for an
 * editor. Both add the built-in theme from code, because it has no row in card_themes. Phone
 * halves come by way of phoneSideOf or full, which clean them first, so they can differ from the
 * stored JSON. The one write here is in get, which deletes pending paper pictures unless it is
 * told not to.
 */
import type { ThemeList, ThemeListEntry } from '../../lib/common/themes/list.ts';
import { DESIGNER_THEME_NAMES } from '../../lib/themes/designer-themes.ts';
import { defaultDigital } from '../../lib/themes/digital-theme-format.ts';
import { PICTURES } from '../../lib/themes/phone-pictures.ts';
import { PHONE_FONTS } from '../../lib/themes/phone-warnings.ts';
import {
  type CardTheme,
  CLASSIC_ID,
  classicCopy,
  type DigitalHalf,
  over,
  themeSwatch,
} from '../../lib/vendor/card-theme/index.ts';
import { rows, run } from '../database/index.ts';
import { full, phoneSideOf, storedTheme, type ThemeRow, themeFromRow } from './stored-themes.ts';
import { activeDigitalId, marks } from './theme-marks.ts';

const phoneSwatch = ({ page, cell, title, marked, button }: DigitalHalf) => [
  over(page.bg, page.bgOpacity, '#ffffff'),
  cell.bg,
  title.color,
  marked.bg,
  button.bg,
];

/** Every theme as the editors and the Cards screen show it, the built-in one first. */
export const list = (): ThemeList => {
  const { default_print_id, designer_themes_added } = marks();
  const stored = rows<ThemeRow>('SELECT * FROM card_themes ORDER BY name COLLATE NOCASE');
  // A mark that is null or names a theme without a row falls back to the built-in theme.
  const defaultThemeId = stored.find(({ id }) => id === default_print_id)?.id ?? CLASSIC_ID;
  const inPlay = activeDigitalId();

  // hasDigital is read from the theme itself, since the digital argument is filled in even for a
  // theme that has no phone half.
  const entry = (theme: CardTheme, digital: DigitalHalf, updatedAt: number | null): ThemeListEntry => ({
    id: theme.id,
    name: theme.name,
    builtIn: theme.id === CLASSIC_ID,
    isDefault: theme.id === defaultThemeId,
    inUse: theme.id === inPlay,
    hasDigital: theme.digital !== null,
    updatedAt,
    swatch: themeSwatch(theme),
    phoneSwatch: phoneSwatch(digital),
  });

  return {
    defaultThemeId,
    activeDigitalId: inPlay,
    designerThemesAvailable: !designer_themes_added,
    designerThemeNames: DESIGNER_THEME_NAMES,
    phoneFonts: PHONE_FONTS,
    themes: [
      entry(classicCopy(), defaultDigital(), null),
      ...stored.map((row) => {
        const theme = themeFromRow(row);
        // phoneSideOf reads picture versions but no picture bytes, which keeps listing a large
        // library cheap.
        return entry(theme, phoneSideOf(theme).digital, row.updated_at);
      }),
    ],
  };
};

/**
 * The count is of the raw picture, not of the data URL, whose base64 is a third longer: 3,000
 * bytes become 4,000 characters.
 */
const shownPicture = (bytes: Uint8Array | null | undefined) =>
  bytes ? { dataUrl: `data:image/webp;base64,${Buffer.from(bytes).toString('base64')}`, bytes: bytes.length } : null;

const phoneEditorSide = (id: string) => {
  const side = full(id);
  const shown = Object.fromEntries(
    PICTURES.map(({ role, metaField }) => [metaField, shownPicture(side?.pictures[role])]),
  ) as Record<(typeof PICTURES)[number]['metaField'], ReturnType<typeof shownPicture>>;
  return {
    hasDigital: side?.hasDigital ?? false,
    inUse: id === activeDigitalId(),
    digital: side?.digital ?? defaultDigital(),
    ...shown,
  };
};

/**
 * One theme for an editor, with its phone pictures as the page shows them. Opening a theme throws away the paper pictures
 * that were picked for it and never saved.
 */
export const get = (id: string | null | undefined, { discardPending = true } = {}) => {
  if (!id || id === CLASSIC_ID) return { theme: classicCopy(), builtIn: true, phone: phoneEditorSide(CLASSIC_ID) };
  const theme = storedTheme(id);
  if (!theme) return { theme: null, builtIn: false, phone: null };
  // This runs only once the theme is known to exist, and saved pictures stay because their slots
  // lack the suffix. A caller that reads a theme again in the middle of an edit must pass
  // discardPending as false, or the unsaved picks are lost.
  if (discardPending) run("DELETE FROM card_theme_images WHERE theme_id = ? AND slot LIKE '%:pending'", id);
  return { theme, builtIn: false, phone: phoneEditorSide(id) };
};
