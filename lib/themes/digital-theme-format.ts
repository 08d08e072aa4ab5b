import type { PhoneThemeMessage } from '../common/themes/phone-theme.ts';
import {
  DEFAULT_DIGITAL,
  type DigitalHalf,
  normaliseDigital,
  over,
  type PrintHalf,
} from '../vendor/card-theme/index.ts';
import { type ByRole, byRole, PICTURES } from './phone-pictures.ts';

const WHITE = '#ffffff';

export const defaultDigital = (): DigitalHalf => structuredClone(DEFAULT_DIGITAL);

/** A phone half whose picture fields say which pictures there really are, whatever the input says. */
export const cleanDigital = (input: unknown, has: ByRole<boolean> | null = null): DigitalHalf => {
  const digital = normaliseDigital(input) ?? defaultDigital();
  for (const { role, slot } of PICTURES) Object.assign(digital[role], { image: has?.[role] ? slot : null });
  return digital;
};

type Versions = ByRole<string | null>;
export const forPhones = (
  digital: unknown,
  versions: Versions = { page: null, card: null, logo: null },
): PhoneThemeMessage => {
  const {
    logo: _slot,
    page,
    card,
    ...rest
  } = cleanDigital(
    digital,
    byRole(({ role }) => !!versions[role]),
  );
  return {
    v: 1,
    logo: { image: versions.logo || null },
    page: { ...page, image: versions.page || null },
    card: { ...card, image: versions.card || null },
    ...rest,
  };
};

/**
 * On paper the picture lies on white with the card's colour over it; on a phone the colour lies under the picture. These
 * are the colour and the picture's opacity that look the same that way round.
 */
const pageUnderPicture = ({ bg, bgOpacity, imageOpacity }: PrintHalf['card']) => {
  const shown = imageOpacity * (1 - bgOpacity);
  const rest = 1 - shown;
  // The white under the picture and the colour over it, in the shares in which they are seen.
  const under = rest <= 0.001 ? WHITE : over(bg, bgOpacity / rest, WHITE);
  return { bg: under, imageOpacity: Math.round(shown * 100) / 100 };
};

/** The phone half that shows a paper half as nearly as a phone can. */
export const deriveDigital = (print: PrintHalf | null | undefined): DigitalHalf => {
  const base = defaultDigital();
  if (!print) return base;
  const paper = over(print.card.bg, print.card.bgOpacity, WHITE);
  const square = over(print.cell.bg, print.cell.bgOpacity, paper);
  const { bg, imageOpacity } = print.card.image ? pageUnderPicture(print.card) : { bg: paper, imageOpacity: 1 };
  const { family, color, bold, upper } = print.title;
  const { widthPt } = print.grid;
  const derived = {
    ...base,
    page: {
      bg,
      bgOpacity: 1,
      image: print.card.image && 'pageBg',
      imageOpacity,
      imageFit: print.card.image ? print.card.imageFit : 'cover',
    },
    card: { ...base.card, bg, bgOpacity: print.card.image ? 0 : 1 },
    cell: { fg: color, bg: print.cell.bg, bgOpacity: print.cell.bgOpacity },
    title: { ...base.title, family, color, bold, upper },
    fit: { mode: print.fit.mode },
    header: { ...base.header, family: print.header.family, color: print.header.color, bold: print.header.bold },
    grid: { color: print.grid.color, width: widthPt <= 0 ? 0 : Math.max(1, Math.round(widthPt)) },
    free: { bg: over(print.free.fill, print.free.fillOpacity, square), fg: print.free.color },
  };
  return normaliseDigital(derived) ?? base;
};
