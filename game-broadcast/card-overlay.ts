/*
 * Draws the judged card on a canvas and puts it over the game. Each showing takes a turn, gathers
 * settings, theme, winning squares and pictures, and goes on only if no later turn was taken
 * meanwhile. Hiding takes a turn too, which is how it stops a draw under way. The layer and its
 * single timer are shared by all cards, so both change only once a new card is fully drawn, or
 * when the old one is taken down.
 */
import type { JudgedCard } from '../lib/common/game/projector-messages.ts';
import { cardOverlayLook } from './card-look.ts';
import { drawCard } from './draw-card.ts';
import { layer } from './layer.ts';
import { loadPicture } from './pictures.ts';
import { turns } from './turns.ts';

/** The card that is judged, for everyone to see. */
const box = layer('card-overlay');
const takeTurn = turns();

const WIN_SHOWN_MS = 10_000;
/**
 * The card is laid out in pixels of this window and scaled to the real one.
 */
const DESIGN = { width: 1920, height: 1080 };
/** The shape of a printed card. */
const SHAPE = Math.SQRT2;
const SHARE_OF_WINDOW = 0.7;

let cardOverlayWinTimer: ReturnType<typeof setTimeout> | undefined;

/**
 * A missing pattern, or one that cannot be read, gives null, so the card is still drawn.
 */
const customMask = async (id: string) => {
  try {
    return JSON.parse((await coreAPI.getCustomPattern(id))?.grid ?? 'null');
  } catch (error) {
    console.error('Failed to load current custom pattern for overlay:', error);
    return null;
  }
};

/** The squares that win by the pattern of the settings, as "row,column". */
const winningSquares = async ({ grid, playedVideoIds, isWin }: JudgedCard): Promise<Set<string>> => {
  const settings = await coreAPI.getGameSettings();
  // With no winning squares, a winner's card shows its played squares only as played.
  if (!isWin || !settings.display_winning_pattern) return new Set();
  const { winning_pattern_type: patternType, custom_pattern_id: id } = settings;
  const mask = patternType === 'custom' && id ? await customMask(id) : null;
  try {
    const cells = await coreAPI.getWinningCells({ grid, playedVideoIds, patternType, customMask: mask });
    return new Set(cells.map(({ r, c }) => `${r},${c}`));
  } catch (error) {
    console.error('Failed to get winning cells:', error);
    // A failure here costs the winning colour, not the card.
    return new Set();
  }
};

const filePicture = async (path: string | null) => loadPicture(path && (await coreAPI.getFileURL(path)));

/** Everything that the card is drawn from, read anew each time. */
const gather = async (card: JudgedCard) => {
  // Only the theme may fail, leaving the plain look. Any other failure ends the draw.
  const [settings, theme, winning] = await Promise.all([
    coreAPI.getCardGenerationSettings(),
    coreAPI.getBroadcastCardTheme({}).catch(() => null),
    winningSquares(card),
  ]);
  const [page, panel, themeLogo, logo, secondPicture] = await Promise.all([
    loadPicture(theme?.pictures.page),
    loadPicture(theme?.pictures.card),
    loadPicture(theme?.pictures.logo),
    filePicture(settings.logo_image_file),
    filePicture(settings.image_2_file),
  ]);
  // The theme's logo takes the place of the host's first one. A file named in the settings keeps
  // its place whatever loading it gave.
  const logos = [
    ...(themeLogo || settings.logo_image_file ? [themeLogo ?? logo] : []),
    ...(settings.image_2_file ? [secondPicture] : []),
  ];
  return {
    ...card,
    settings,
    winning,
    played: new Set(card.playedVideoIds),
    look: cardOverlayLook(theme?.digital, settings),
    pictures: { page, card: panel, logos },
  };
};

const takeDown = () => {
  // Takes no turn, so a winner's time running out does not stop the next card being drawn.
  clearTimeout(cardOverlayWinTimer);
  box.hidden = true;
};

export const hideCardOverlay = () => {
  takeTurn();
  takeDown();
};

/** A card that is overtaken by another one, or taken down while it is drawn, is never seen. */
export const showCardOverlay = async (judged: JudgedCard) => {
  // Refused before a turn is taken, so an unusable message does not overtake a good card.
  if (!Array.isArray(judged.grid) || !judged.cardNumber) return;
  // Taken before the first wait, so that the order of calls counts and not the order of answers.
  const isLast = takeTurn();
  try {
    const card = await gather(judged);
    if (!isLast()) return;
    // In a window of 1920 by 1080 the height decides: 0.7 × 1527 is 1069 pixels, times the
    // screen's pixel ratio.
    const width = SHARE_OF_WINDOW * Math.min(innerWidth, innerHeight * SHAPE) * devicePixelRatio;
    const canvas = document.createElement('canvas');
    canvas.width = Math.round(width);
    canvas.height = Math.round(width / SHAPE);
    const surface = canvas.getContext('2d') as CanvasRenderingContext2D;
    // On a very wide screen the height is what limits the card, and its text with it.
    const scale = Math.min(innerWidth / DESIGN.width, innerHeight / DESIGN.height) * devicePixelRatio;
    surface.scale(scale, scale);
    // Sizes go back to design pixels: at 3840 by 2160 the canvas is twice as wide, but the card is
    // still laid out 1069 wide.
    drawCard(surface, canvas.width / scale, canvas.height / scale, card);

    box.replaceChildren(canvas);
    box.style.backgroundColor = card.look.paper;
    box.hidden = false;
    // The last winner's timer would otherwise take this card down early.
    clearTimeout(cardOverlayWinTimer);
    if (judged.isWin) cardOverlayWinTimer = setTimeout(takeDown, WIN_SHOWN_MS);
  } catch (error) {
    console.error('Error rendering card overlay:', error);
  }
};
