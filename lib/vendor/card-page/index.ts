export { cssColor } from '../card-theme/colours.ts';
export { cellLines, defaultIsFreeCell, type ImageKey, type PageCard, type PageCell, type PageContent } from './card.ts';
export { CARD_FAMILY } from './fonts.ts';
export * from './geometry.ts';
export { type CardPage, cardPageParts, type PageImages, renderCardsHtml } from './page.ts';
export type { CardPageReport } from './page-script.ts';
export { LINE_HEIGHT, type PageFonts } from './style.ts';
export { escapeHtml, textHtml } from './text.ts';
