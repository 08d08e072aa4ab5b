import type { CardSettings } from '../common/cards/settings.ts';

export type CardPdfRenderer = 'html' | 'direct';

/** Which way card PDFs are made in this run: the card page printed by a hidden browser, unless drawing is asked for. */
export const cardPdfRenderer = (environment: Partial<Record<string, string>> = process.env): CardPdfRenderer =>
  environment.TAVELO_PDF_RENDERER?.toLowerCase() === 'direct' ? 'direct' : 'html';

/** The words that every card of a deck carries. */
export interface CardContent {
  playlistName: string;
  headerText: string;
  displayOption: string;
}

export const cardContent = (
  settings: Partial<Pick<CardSettings, 'header_text' | 'display_option'>> | null | undefined,
  playlistName: string,
): CardContent => ({
  playlistName,
  headerText: settings?.header_text || '',
  displayOption: settings?.display_option || 'Artist - Title',
});

interface PrintReport {
  missingFonts?: unknown;
  headerOverflow?: boolean;
  freeOverflow?: boolean;
}

/** Sentences for the host about what printed differently from what the theme asked for, without a final full stop. */
export const printReportWarnings = (report: PrintReport | null | undefined): string[] => {
  const missing = Array.isArray(report?.missingFonts) ? report.missingFonts : [];
  return [
    ...missing.map(
      (family) => `Font "${family}" is not installed on this computer, so the standard card font was used instead`,
    ),
    ...(report?.headerOverflow
      ? [
          "The playlist name and header text are too long for the header at this theme's sizes, so part of them is cut off. Use smaller header sizes in the theme, or shorter text",
        ]
      : []),
    ...(report?.freeOverflow ? ['The free-space text is too long for its square. Shorten it in the theme'] : []),
  ];
};
