/** What the theme editors show of a theme that is not saved yet: real cards, as they would be printed and sent to phones. */
import { cardContent } from '../../lib/cards/card-print.ts';
import { type CardGrid, isFreeCell, isPrintableGrid } from '../../lib/common/cards/grid.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import type {
  GridType,
  PhoneCardPreview,
  PreviewAnswer,
  PreviewPlaylist,
  PreviewRequest,
} from '../../lib/common/themes/answers.ts';
import { type PageCell, renderCardsHtml } from '../../lib/vendor/card-page/index.ts';
import { normaliseTheme, previewCards, printContrastWarnings } from '../../lib/vendor/card-theme/index.ts';
import { row, rows } from '../database/index.ts';
import { phoneLogo } from '../relay/index.ts';
import { pickedSlots } from '../themes/index.ts';
import { withCurrentSongTextAll } from './current-songs.ts';
import { cardHtmlAssets } from './page-assets.ts';
import { setApart } from './preview-parts.ts';
import { storedCardSettings } from './settings.ts';

/**
 * The grids that a preview can show. The list also serves to check what a page asks for.
 */
const THEME_GRID_TYPES: readonly GridType[] = ['4x4', '5x5', '5x5-free'];
const STANDARD_GRID: GridType = '5x5-free';

/**
 * The columns may be null: no size counts as 4, and no word on the free square counts as none.
 */
interface PlaylistGrid {
  name: string;
  grid_size: number | null;
  has_free_space: number | null;
}

/** Cards of 3 x 3 are for phones only, and are never shown on paper. */
const gridTypeOfPlaylist = ({ grid_size, has_free_space }: PlaylistGrid): GridType | undefined => {
  const size = grid_size || 4;
  if (!isPrintableGrid(size)) return undefined;
  // The free square matters at size 5 alone: 5 with it gives `5x5-free`, 5 without it `5x5`, and 4
  // gives `4x4` either way. Searching the list also yields undefined for a size that has no entry.
  return THEME_GRID_TYPES.find((type) => type === (size === 5 && has_free_space ? STANDARD_GRID : `${size}x${size}`));
};

/** The playlists that have cards to show. */
export const previewPlaylists = (): PreviewPlaylist[] => {
  // A failure is logged and answered with an empty list, so the caller needs no error path of its
  // own.
  try {
    const playlists = rows<PlaylistGrid & { id: string; cardCount: number }>(
      `SELECT playlists.id, name, grid_size, has_free_space, count(*) AS cardCount
       FROM playlists JOIN cards ON cards.playlistId = playlists.id
       GROUP BY playlists.id ORDER BY name COLLATE NOCASE`,
    );
    // The join has already dropped playlists without cards; this drops those whose grid is not for
    // paper.
    return playlists.flatMap((playlist) => {
      const { id, name, cardCount } = playlist;
      const gridType = gridTypeOfPlaylist(playlist);
      return gridType ? [{ id, name, gridType, cardCount }] : [];
    });
  } catch (error) {
    console.error('themes-preview-playlists:', error);
    return [];
  }
};

/** A playlist's first cards, with the songs' wording of today. */
const previewCardsOf = (playlistId: string, most: number) => {
  const playlist = row<PlaylistGrid>('SELECT name, grid_size, has_free_space FROM playlists WHERE id = ?', playlistId);
  const gridType = playlist && gridTypeOfPlaylist(playlist);
  const stored = rows<{ cardNumber: number; grid: string }>(
    'SELECT cardNumber, grid FROM cards WHERE playlistId = ? ORDER BY cardNumber LIMIT ?',
    playlistId,
    most,
  );
  // Covers a playlist that is unknown, one whose grid is for phones, and one without cards;
  // callers need not tell these apart.
  if (!gridType || stored.length === 0) return undefined;
  const grids = withCurrentSongTextAll(stored.map(({ grid }): CardGrid => JSON.parse(grid)));
  // Texts and numbers are matched by position, so the grids must come back in the order in which
  // they were passed.
  const cards = stored.map(({ cardNumber }, i) => ({ cardNumber, grid: grids[i] ?? [] }));
  return { name: playlist.name, gridType, cards };
};

/**
 * A deck that cannot be read, for instance because its JSON is broken, counts as no deck: the
 * preview then shows samples instead of failing.
 */
const ownCardsOf = (playlistId: string | null | undefined) => {
  try {
    return playlistId ? previewCardsOf(playlistId, 2) : undefined;
  } catch {
    return undefined;
  }
};

/** The free square of the sample cards has no id. */
const isFreeSquare = (cell: PageCell | null | undefined) => isFreeCell(cell) || (!cell?.id && cell?.title === 'FREE');

/** The very page that printing uses, for two cards. */
export const renderThemePreview = async ({
  theme: draft,
  gridType: asked = STANDARD_GRID,
  pendingImages = [],
  playlistId,
  nonce,
  held = [],
}: PreviewRequest): Promise<PreviewAnswer> => {
  try {
    const { theme } = normaliseTheme(draft);
    // Read without `cardSettings`, which would insert a row when there is none: looking at a
    // preview writes no settings. They may therefore be undefined below.
    const settings = storedCardSettings();
    const own = ownCardsOf(playlistId);
    // Used for samples only. A playlist's own cards bring their own grid type, whatever was asked
    // for.
    const sampleType = THEME_GRID_TYPES.includes(asked) ? asked : STANDARD_GRID;
    const { gridType, cards, name } = own ?? {
      gridType: sampleType,
      cards: previewCards(sampleType),
      name: 'Friday Night Hits',
    };
    const content = cardContent(settings, name);
    const pictures = settings ?? { logo_image_file: null, image_2_file: null };
    // `parts` starts empty and is filled by `addressOf` while the assets are gathered, so it is
    // complete only after that call has been awaited.
    const { parts, addressOf } = setApart(held);
    const pending = pickedSlots(pendingImages);
    const assets = await cardHtmlAssets(pictures, theme, { pending, addressOf });
    const html = renderCardsHtml({
      cards,
      theme,
      paper: 'A4',
      content,
      assets,
      locale: Intl.DateTimeFormat().resolvedOptions().locale,
      isFreeCell: isFreeSquare,
      nonce,
      preview: true,
    });
    // The contrast of the free square's text counts only if the grid has such a square and no
    // picture takes its place. The settled `gridType` is used here, not the one asked for.
    const warnings = printContrastWarnings(theme, {
      displayOption: content.displayOption,
      hasHeaderText: content.headerText !== '',
      hasFreeSquare: gridType === STANDARD_GRID && !assets.images.freeSpace,
    });
    // `ownCards` tells the page whether it sees the playlist's cards or samples, and `gridType`
    // may differ from the request.
    return { success: true, html, parts, warnings, ownCards: !!own, gridType };
  } catch (error) {
    console.error('themes-render-preview:', error);
    return { success: false, message: `The preview could not be made: ${errorMessage(error)}` };
  }
};

/** A playlist's first card as a phone is sent it: titles alone. */
export const previewPhoneCard = (playlistId: string): PhoneCardPreview | null => {
  // Null stands for no card to show, which includes a 3×3 deck, because `previewCardsOf` accepts
  // printable grids alone.
  try {
    const own = previewCardsOf(playlistId, 1);
    const card = own?.cards[0]?.grid.map((line) =>
      line.map((cell) => ({ title: String(cell.title ?? ''), free: isFreeCell(cell) })),
    );
    // An empty grid is still a card here; null is left for a missing playlist or deck.
    return own && card ? { gridType: own.gridType, card } : null;
  } catch {
    return null;
  }
};

/** The card logo where a theme has none of its own for phones. */
export const cardLogoForPhones = (): string | null => {
  // The whole picture goes into the address, unlike in the print preview, where names replace the
  // data. With no logo, or one that cannot be read, the answer is null.
  try {
    const logo = phoneLogo();
    return logo && `data:${logo.contentType};base64,${Buffer.from(logo.data).toString('base64')}`;
  } catch {
    return null;
  }
};
