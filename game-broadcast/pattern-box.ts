import { candidateSets, maskSquares, type Square } from '../lib/common/game/patterns.ts';
import type { ShownPattern } from '../lib/common/game/projector-messages.ts';
import { changeGameSettings, copies } from './host-settings.ts';
import { layer } from './layer.ts';
import { turns } from './turns.ts';

/** A small card in a corner that shows how tonight's game is won. */
const box = layer('pattern-overlay');
const takeTurn = turns();

const STEP_MS = 1000;
const STANDARD = 'horizontal';

let animationInterval: ReturnType<typeof setInterval> | undefined;

const gridSize = () => copies.gameSettings.grid_size || 4;

/** Draws the card as large as tonight's cards are; squares of the pattern that it does not have are left out. */
const light = (squares: readonly Square[]) => {
  const size = gridSize();
  const centre = copies.gameSettings.has_free_space ? Math.floor(size / 2) : null;
  const lit = new Set(squares.map(String));
  box.style.setProperty('--size', String(size));
  box.replaceChildren(
    ...Array.from({ length: size * size }, (_, index) => {
      const place = [Math.floor(index / size), index % size];
      const square = document.createElement('i');
      square.classList.toggle('lit', lit.has(String(place)));
      square.classList.toggle(
        'free',
        place.every((line) => line === centre),
      );
      return square;
    }),
  );
};

const clearHighlights = () => {
  clearInterval(animationInterval);
  light([]);
};

/** A pattern of several lines shows one after another; one of a single shape stands still. */
const startPatternAnimation = (type: string) => {
  clearHighlights();
  box.hidden = !copies.gameSettings.display_winning_pattern;
  if (box.hidden) return;
  const shapes = () => candidateSets(type, gridSize()) ?? [];
  if (shapes().length === 1) {
    light(shapes().flat());
    return;
  }
  let step = 0;
  animationInterval = setInterval(() => {
    light(shapes()[step % shapes().length] ?? []);
    step += 1;
  }, STEP_MS);
};

const showPattern = async ({ type, customId }: ShownPattern) => {
  const isLast = takeTurn();
  if (type !== 'custom' || !customId) {
    startPatternAnimation(type || STANDARD);
    return;
  }
  clearHighlights();
  try {
    const pattern = await coreAPI.getCustomPattern(customId);
    if (pattern && isLast()) light(maskSquares(JSON.parse(pattern.grid)));
  } catch (error) {
    console.error('Failed to load custom pattern:', error);
    if (isLast()) startPatternAnimation(STANDARD);
  }
};

/** The pattern of the settings, in its corner, if it is to be seen. */
export const showWinningPattern = async () => {
  const { display_winning_pattern, display_winning_pattern_location, winning_pattern_type, custom_pattern_id } =
    copies.gameSettings;
  box.hidden = !display_winning_pattern;
  if (display_winning_pattern_location) box.dataset.corner = display_winning_pattern_location;
  await showPattern({ type: winning_pattern_type ?? null, customId: custom_pattern_id });
};

/** Another pattern is in play from now on, or the same one was drawn anew. */
export const updatePattern = ({ type, customId = null }: ShownPattern) => {
  changeGameSettings({ winning_pattern_type: type ?? STANDARD, custom_pattern_id: customId });
  return showWinningPattern();
};
