import type { DeckAnswer, DeckRequest } from '../cards/deck.ts';
import type { PdfAnswer, PdfStage } from '../cards/pdf.ts';
import type { CardSettings } from '../cards/settings.ts';
import { as, type LaterRequest, push, request } from './define.ts';

/** Decks: their settings, dealing them and printing them. */
export const cards = {
  getGenerationSettings: request('get-card-generation-settings', as<() => CardSettings>()),
  updateGenerationSettings: request('update-card-generation-settings', as<(settings: CardSettings) => void>()),
  generate: request('generate-cards', as<(deck: DeckRequest) => DeckAnswer>()),
  createPdf: request('create-pdf', as<(playlistId: string, themeId?: string) => PdfAnswer>()),
  onPdfStage: push('pdf-export-stage', as<(stage: PdfStage | null) => void>()),
  getByNumber: request('get-card-by-number', as<LaterRequest>()),
};
