import { over, readableOn } from '../../vendor/card-theme/colours.ts';
import { colour, opacity, themeParts } from './theme-values.ts';

const WHITE = '#ffffff';

/** The colours of a notice over the card: the bingo alert looks the same on phones and on the venue screen. */
export interface NoticeLook {
  bg: string;
  head: string;
  fg: string;
  border: string | null;
}

/** Null for a theme without a page colour. */
export const noticeLook = (theme: unknown): NoticeLook | null => {
  const part = themeParts(theme);
  const page = part('page');
  const pageColour = colour(page.bg);
  if (!pageColour) return null;
  const bg = over(pageColour, opacity(page.bgOpacity) ?? 1, WHITE);
  return {
    bg,
    head: readableOn(bg, colour(part('header').color)),
    fg: readableOn(bg, colour(part('title').color) ?? colour(part('cell').fg)),
    border: colour(part('grid').color),
  };
};
