import { as, type LaterPush, type LaterRequest, push, request } from './define.ts';

/** Card generation settings, generating cards, printing them to PDF with stage pushes, and reading a card by its number. */
export const cards = {
  getGenerationSettings: request('get-card-generation-settings', as<LaterRequest>()),
  updateGenerationSettings: request('update-card-generation-settings', as<LaterRequest>()),
  generate: request('generate-cards', as<LaterRequest>()),
  createPdf: request('create-pdf', as<LaterRequest>()),
  onPdfStage: push('pdf-export-stage', as<LaterPush>()),
  getByNumber: request('get-card-by-number', as<LaterRequest>()),
};
