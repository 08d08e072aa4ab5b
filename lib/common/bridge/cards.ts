import type { DeckAnswer, DeckRequest, StoredCard } from '../cards/deck.ts';
import type { PdfAnswer, PdfStage } from '../cards/pdf.ts';
import type { CardSettings } from '../cards/settings.ts';
import { as, push, request } from './define.ts';

/** Decks: their settings, dealing them and printing them. */
export const cards = {
  getGenerationSettings: request('get-card-generation-settings', as<() => CardSettings>()),
  updateGenerationSettings: request('update-card-generation-settings', as<(settings: CardSettings) => void>()),
  generate: request('generate-cards', as<(deck: DeckRequest) => DeckAnswer>()),
  createPdf: request('create-pdf', as<(playlistId: string, themeId?: string) => PdfAnswer>()),
  onPdfStage: push('pdf-export-stage', as<(stage: PdfStage | null) => void>()),
  /** With its songs as they read in the library now. */
  getByNumber: request(
    'get-card-by-number',
    as<(card: { playlistId: string; cardNumber: number }) => StoredCard | undefined>(),
  ),
};
