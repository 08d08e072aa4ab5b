import type { BoxText } from '../../lib/cards/checks/export-texts.ts';
import type { PrintWindow } from '../../lib/cards/html/print-window.ts';
import type { PdfAnswer, PdfStage } from '../../lib/common/cards/pdf.ts';
import type { MessageBox, SaveChooser } from '../shell/index.ts';

/** What an export needs of the desktop and of the page that asked for it. */
export interface ExportHost {
  /** The index of the button pressed. */
  ask(box: MessageBox): Promise<number>;
  chooseSaveFile(chooser: SaveChooser): Promise<string | null>;
  openPrintWindow(): Promise<PrintWindow>;
  showStage(stage: PdfStage | null): void;
}

const TITLE = 'Tavelo Bingo';

/** Tells the host why there is no PDF. `shown` says whether the box really appeared; if not, the page tells it. */
export const failExport = async (host: ExportHost, message: string, detail: string): Promise<PdfAnswer> => {
  try {
    await host.ask({ type: 'error', title: TITLE, message, detail, buttons: ['OK'] });
    return { success: false, message: detail, shown: true };
  } catch (error) {
    console.error('Failed to show PDF error dialog:', error);
    return { success: false, message: detail, shown: false };
  }
};

/** Answers the index of the button pressed. The last one is the safe answer, which Enter and Escape give. */
export const warn = (ask: ExportHost['ask'], text: BoxText, buttons: readonly string[]): Promise<number> => {
  const safe = buttons.length - 1;
  return ask({ type: 'warning', title: TITLE, ...text, buttons, defaultId: safe, cancelId: safe });
};

/** True to save anyway. */
export const confirmPdfWarning = async ({ ask }: ExportHost, text: BoxText): Promise<boolean> =>
  (await warn(ask, text, ['Save Anyway', 'Cancel'])) === 0;

/** True to draw the cards the older way. */
export const confirmPdfFallback = async (host: ExportHost, text: BoxText): Promise<boolean> => {
  const buttons = ['Use Older Renderer', 'Cancel'];
  return (await host.ask({ type: 'warning', title: TITLE, ...text, buttons, defaultId: 0, cancelId: 1 })) === 0;
};
