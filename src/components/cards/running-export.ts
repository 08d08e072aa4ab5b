import { createStore } from 'zustand/vanilla';
import type { PdfStage } from '../../../lib/common/cards/pdf.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { toast } from '../../ui/index.ts';

/** The one export under way. It outlives the screen: hosts walk on while a long deck prints, and come back. */
export const exportStore = createStore<{ playlistId: string | null; stage: PdfStage | null }>(() => ({
  playlistId: null,
  stage: null,
}));

const STAGE_LABELS: Record<PdfStage, string> = { fonts: 'Checking fonts…', printing: 'Printing…' };

export const exportLabel = (stage: PdfStage | null) => (stage ? STAGE_LABELS[stage] : 'Exporting…');

const fail = (description: string) => {
  toast({ title: 'PDF failed', description, variant: 'destructive' });
};

/** Has the core print a deck, and tells what the core has not told the host itself. */
export const exportPdf = async (playlistId: string, themeId?: string) => {
  exportStore.setState({ playlistId, stage: null });
  const stopListening = coreAPI.cards.onPdfStage((stage) => exportStore.setState({ stage }));
  try {
    const answer = await coreAPI.cards.createPdf(playlistId, themeId);
    if (!answer.success) {
      if (answer.message && !answer.shown) fail(answer.message);
    } else if (answer.warnings?.length) {
      const description = answer.warnings.map((warning) => `${warning}.`).join(' ');
      toast({ title: 'PDF created, with something to check', description, seconds: 20 });
    } else {
      toast({ title: 'PDF created' });
    }
  } catch (error) {
    fail(errorMessage(error));
  }
  stopListening();
  exportStore.setState({ playlistId: null, stage: null });
};
