import { useEffect, useState } from 'react';
import type { PdfStage } from '../../../lib/common/cards/pdf.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { toast } from '../../ui/index.ts';

const STAGE_LABELS: Record<PdfStage, string> = { fonts: 'Checking fonts…', printing: 'Printing…' };

const fail = (description: string) => {
  toast({ title: 'PDF failed', description, variant: 'destructive' });
};

/** Has the core print a deck, and tells what the core has not told the host itself. True once there is a new file. */
const createPdf = async (playlistId: string, themeId?: string): Promise<boolean> => {
  try {
    const answer = await coreAPI.cards.createPdf(playlistId, themeId);
    if (!answer.success) {
      if (answer.message && !answer.shown) fail(answer.message);
      return false;
    }
    if (answer.warnings?.length) {
      const description = answer.warnings.map((warning) => `${warning}.`).join(' ');
      toast({ title: 'PDF created, with something to check', description, seconds: 20 });
    } else {
      toast({ title: 'PDF created' });
    }
    return true;
  } catch (error) {
    fail(errorMessage(error));
    return false;
  }
};

/** The one export under way: whose it is, and what its button says. */
export const usePdfExport = () => {
  const [exporting, setExporting] = useState<string | null>(null);
  const [stage, setStage] = useState<PdfStage | null>(null);
  useEffect(() => coreAPI.cards.onPdfStage(setStage), []);

  return {
    exporting,
    label: stage ? STAGE_LABELS[stage] : 'Exporting…',
    exportPdf: async (playlistId: string, themeId?: string) => {
      setExporting(playlistId);
      setStage(null);
      const created = await createPdf(playlistId, themeId);
      setExporting(null);
      return created;
    },
  };
};
